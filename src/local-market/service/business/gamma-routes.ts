import { GAMMA_PATHS } from '@/http/gamma/gamma-contract';
import { MINUTE_MS, SECOND_MS } from '@/shared-core/clock';
import { toNativeExpiryCode } from '@/shared-core/instruments/composite-code';
import type { Product } from '../../market/catalogue/products';
import type { OptionSeries } from '../../market/options/series';
import { ServiceFailure } from '../failure';
import { figure, sumOf } from '../figures';
import { type Look, type MarketView, requireProduct, requireSeries } from '../market-view';
import { daysLeft } from '../options/option-figures';
import { dateText, zonedTime } from '../times';
import { type BusinessRoute, research } from './business-api';
import { GammaDays, gammaEvents } from './gamma-day';
import { exposureOf, levelsOf, netOf, type StrikeExposure } from './gamma-exposure';
import { closingOf, finishedDays } from './trading-days';

const FLOW_WINDOWS = [5, 15, 60];
const HISTORY_VERSION = '1';
const LONGEST_HISTORY = 60;

const weightOf = (rows: readonly StrikeExposure[]) =>
  sumOf(rows, (row) => Math.abs(row.call_gamma_bn) + Math.abs(row.put_gamma_bn));

/** How the net exposure changed of late, and at which strike most. */
function flowsOf({ market, at }: MarketView, series: OptionSeries, rows: readonly StrikeExposure[]) {
  const { time } = market.momentAt(at, series.product);
  return FLOW_WINDOWS.map((minutes) => {
    const before = exposureOf(market.chain(series, time - minutes * MINUTE_MS));
    const former = new Map(before.map((row) => [row.k, netOf(row)]));
    const changes = rows.map((row) => ({ k: row.k, change: netOf(row) - (former.get(row.k) ?? 0) }));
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
function liveStructure(view: MarketView, product: Product, months: readonly OptionSeries[]) {
  const { market, at } = view;
  const [first] = months;
  if (!first) throw new ServiceFailure(404, `${product.name}没有期权`);
  const ladders = market.series(product, at).map((series) => {
    const chain = market.chain(series, at);
    return { series, chain, rows: exposureOf(chain) };
  });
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
    spot: market.lastPrice(first.underlying, at),
    updated_at: zonedTime(at),
    data_asof: zonedTime(time),
    market_state: isOpen ? 'open' : 'closed',
    freshness_sec: Math.max(0, Math.floor((at - time) / SECOND_MS)),
    strike_window: { near_spot: Math.max(...shown.map(({ rows }) => rows.length)) },
    hedge_underlying: first.underlying.code,
    hedge_mult: product.multiplier,
    awaiting_session: false,
    replay_date: dateText(market.tradingDayAt(at, product)),
  };
}

/** Estimates of how those who made the options' market have to follow the price. */
export function gammaRoutes(look: Look): BusinessRoute[] {
  const days = new GammaDays();
  const find = (params: Readonly<Record<string, string>>) => {
    const view = look();
    return { view, product: requireProduct(view, params.symbol) };
  };
  const findNative = ({ market, at }: MarketView, product: Product, code = '') => {
    const found = market
      .series(product, at)
      .find(({ exp }) => toNativeExpiryCode(exp, product.exchange) === code);
    if (!found) throw new ServiceFailure(404, `没有合约月份 ${code}`);
    return found;
  };
  return [
    research(GAMMA_PATHS.latest, ({ params, query }) => {
      const { view, product } = find(params);
      const series = requireSeries(view, product, query.get('expiry') ?? '');
      const day = view.market.tradingDayAt(view.at, product);
      const frames = days.framesOf(view, series, day);
      const structure = liveStructure(view, product, [series]);
      const rows = structure.strikes[series.exp] ?? [];
      return {
        ...structure,
        events_by_exp: { [series.exp]: gammaEvents(view, series, day, frames) },
        flows_by_exp: { [series.exp]: flowsOf(view, series, rows) },
      };
    }),
    research(GAMMA_PATHS.strikes, ({ params }) => {
      const { view, product } = find(params);
      return liveStructure(view, product, view.market.series(product, view.at));
    }),
    research(GAMMA_PATHS.replay, ({ params, query }) => {
      const { view, product } = find(params);
      const series = requireSeries(view, product, query.get('expiry') ?? '');
      const day = (query.get('date') ?? '').replaceAll('-', '');
      if (!view.market.sessionsOn(day, product)) throw new ServiceFailure(404, '该日没有交易');
      return days.framesOf(view, series, day).map(({ frame }) => frame);
    }),
    research(GAMMA_PATHS.historyContracts, ({ params }) => {
      const { view, product } = find(params);
      const [last = ''] = finishedDays(view, product, 1);
      return {
        version: HISTORY_VERSION,
        publication_status: 'published',
        contracts: view.market.series(product, view.at).map(({ exp }) => {
          const code = toNativeExpiryCode(exp, product.exchange);
          return { code, label: product.optionCode + code, last_date: dateText(last) };
        }),
      };
    }),
    research(GAMMA_PATHS.historySnapshots, ({ params, query }) => {
      const { view, product } = find(params);
      const series = findNative(view, product, params.expiry);
      const count = Math.min(LONGEST_HISTORY, Number(query.get('trading_days')) || 20);
      const dates = finishedDays(view, product, count, query.get('end') ?? undefined);
      const snapshots = dates.map((date) => {
        const closing = closingOf(view, product, date) ?? view.at;
        const isListed = view.market.series(product, closing).includes(series);
        const rows = isListed ? exposureOf(view.market.chain(series, closing)) : [];
        return {
          date: dateText(date),
          status: isListed ? 'available' : 'missing',
          net_gex_bn: isListed ? figure(sumOf(rows, netOf)) : null,
          strikes: rows.map((row) => ({ ...row, status: 'available' })),
        };
      });
      return {
        symbol: params.symbol,
        expiry: params.expiry,
        version: query.get('version') ?? HISTORY_VERSION,
        window: { from: snapshots[0]?.date, to: snapshots.at(-1)?.date },
        snapshots,
      };
    }),
  ];
}
