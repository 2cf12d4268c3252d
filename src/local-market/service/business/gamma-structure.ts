/*
 * Works out how the exposure of a product's option months stands now and how it changed of late.
 * `liveStructure` computes the rows of all listed months, since each month's share is measured
 * against the whole product, but returns strikes only for the months asked for. `flowsOf` takes
 * such rows and compares them with rows computed afresh for 5, 15 and 60 minutes earlier.
 */
import type { GexFlowRow, GexLiveStructure, GexStrikeRow } from '@/http/gamma/gamma-contract';
import { MINUTE_MS, SECOND_MS } from '@/shared-core/clock';
import type { Product } from '../../market/catalogue/products';
import type { OptionSeries } from '../../market/options/series';
import { ServiceFailure } from '../failure';
import { figure, sumOf } from '../figures';
import type { MarketView } from '../market-view';
import { daysLeft } from '../options/option-figures';
import { dateText, zonedTime } from '../times';
import { exposureOf, levelsOf, netOf } from './gamma-exposure';

const FLOW_WINDOWS = [5, 15, 60];

/**
 * Put figures are negative, so absolute values keep them from cancelling the calls: 0.3 and -0.2
 * weigh 0.5, though their net is 0.1.
 */
const weightOf = (rows: readonly GexStrikeRow[]) =>
  sumOf(rows, (row) => Math.abs(row.call_gamma_bn) + Math.abs(row.put_gamma_bn));

/** How the net exposure changed of late, and at which strike most. */
export function flowsOf(
  { market, at }: MarketView,
  series: OptionSeries,
  rows: readonly GexStrikeRow[],
): GexFlowRow[] {
  const { time } = market.momentAt(at, series.product);
  return FLOW_WINDOWS.map((minutes) => {
    const before = exposureOf(market.chain(series, time - minutes * MINUTE_MS));
    const former = new Map(before.map((row) => [row.k, netOf(row)]));
    // A strike that was not there earlier counts from zero, so its whole net exposure shows up as
    // change.
    const changes = rows.map((row) => ({ k: row.k, change: netOf(row) - (former.get(row.k) ?? 0) }));
    // There is no starting value, so `rows` must hold at least one strike. Of equal changes the
    // first one stays.
    const largest = changes.reduce((top, next) =>
      Math.abs(next.change) > Math.abs(top.change) ? next : top,
    );
    return {
      window_min: minutes,
      strike: largest.k,
      delta_bn: figure(sumOf(changes, ({ change }) => change)),
    };
  });
}

/** The exposure of a product's months as it stands. */
export function liveStructure(
  view: MarketView,
  product: Product,
  months: readonly OptionSeries[],
): Omit<GexLiveStructure, 'awaiting_session'> {
  const { market, at } = view;
  const [first] = months;
  if (!first) throw new ServiceFailure(404, `${product.name}没有期权`);
  // A single month gives its own underlying's price. With several, the main series decides, and
  // the first month stands in if there is none.
  const spotMonth = (months.length > 1 && market.mainSeries(product, at)) || first;
  const ladders = market.series(product, at).map((series) => {
    const chain = market.chain(series, at);
    return { series, chain, rows: exposureOf(chain) };
  });
  // Summed over all listed months, not just those shown: weights of 3 and 1 give shares of 0.75
  // and 0.25 even if only one month was asked for.
  const total = sumOf(ladders, ({ rows }) => weightOf(rows));
  const { time, isOpen } = market.momentAt(at, product);
  const shown = ladders.filter(({ series }) => months.includes(series));
  return {
    strikes: Object.fromEntries(shown.map(({ series, rows }) => [series.exp, rows])),
    expiries: ladders.map(({ series, chain, rows }) => ({
      code: series.exp,
      dte: daysLeft(series.expiry, at),
      gamma_share: figure(weightOf(rows) / total),
      has_gamma: weightOf(rows) > 0,
      agg: levelsOf(chain, rows),
    })),
    spot: market.lastPrice(spotMonth.underlying, at),
    updated_at: zonedTime(at),
    data_asof: zonedTime(time),
    market_state: isOpen ? 'open' : 'closed',
    freshness_sec: Math.max(0, Math.floor((at - time) / SECOND_MS)),
    strike_window: { near_spot: Math.max(...shown.map(({ rows }) => rows.length)) },
    ...(!product.isFund && { hedge_underlying: spotMonth.underlying.code, hedge_mult: product.multiplier }),
    replay_date: dateText(market.tradingDayAt(at, product)),
  };
}
