/*
 * Works out the exposure of one option month at the close of past trading days. The dates come
 * from `finishedDays`; for each, `dayOf` reads the chain at that day's close and `snapshotOf`
 * turns its rows into a snapshot that is available, partial or missing. Which days have a gap
 * follows from the series and the date alone, so repeated requests show the same gaps.
 */
import type { GexHistorySeries, GexHistorySnapshot, GexStrikeRow } from '@/http/gamma/gamma-contract';
import type { Product } from '../../market/catalogue/products';
import type { OptionSeries } from '../../market/options/series';
import { hashOf } from '../../market/random-stream';
import { figure, sumOf } from '../figures';
import type { MarketView } from '../market-view';
import { dateText } from '../times';
import { exposureOf, netOf } from './gamma-exposure';
import { closingOf, finishedDays } from './trading-days';

const LONGEST_HISTORY = 60;
/** Of one day in so many a figure has been lost. */
const GAP_EVERY = 13;

/** A day whose puts of one strike are unknown has no sum either. */
function snapshotOf(date: string, rows: readonly GexStrikeRow[], lostStrike: number): GexHistorySnapshot {
  const strikes = rows.map(({ k, call_gamma_bn, put_gamma_bn }) =>
    k === lostStrike
      ? { k, call_gamma_bn, put_gamma_bn: null, status: 'partial' as const }
      : { k, call_gamma_bn, put_gamma_bn, status: 'available' as const },
  );
  const isWhole = strikes.every(({ status }) => status === 'available');
  return {
    date: dateText(date),
    status: isWhole ? 'available' : 'partial',
    net_gex_bn: isWhole ? figure(sumOf(rows, netOf)) : null,
    strikes,
  };
}

function dayOf(view: MarketView, series: OptionSeries, date: string): GexHistorySnapshot {
  const { market } = view;
  const closing = closingOf(view, series.product, date) ?? view.at;
  // `includes` compares object identity, so this relies on the market handing out the same series
  // object for a month at different times. A month not yet listed at that close gives a missing
  // day without strikes.
  if (!market.series(series.product, closing).includes(series)) {
    return { date: dateText(date), status: 'missing', net_gex_bn: null, strikes: [] };
  }
  const rows = exposureOf(market.chain(series, closing));
  const hasGap = hashOf(series.id, date) % GAP_EVERY === 0;
  // The strike in the middle loses its put figure: of 21 rows the one at index 10. `NaN` equals no
  // strike, so a day without a gap keeps all its figures.
  return snapshotOf(date, rows, hasGap ? (rows[Math.floor(rows.length / 2)]?.k ?? 0) : Number.NaN);
}

/** The exposures of a month at the closes of past trading days. */
export function gammaHistory(
  view: MarketView,
  product: Product,
  series: OptionSeries,
  query: URLSearchParams,
): Pick<GexHistorySeries, 'window' | 'snapshots'> {
  // An absent, zero or unreadable count becomes 20, and 90 is cut to 60.
  const count = Math.min(LONGEST_HISTORY, Number(query.get('trading_days')) || 20);
  const dates = finishedDays(view, product, count, query.get('end') ?? undefined);
  const snapshots = dates.map((date) => dayOf(view, series, date));
  // The window takes the ends of the list as they come, so the dates must run from oldest to
  // newest. Without dates both ends are undefined.
  return { window: { from: snapshots[0]?.date, to: snapshots.at(-1)?.date }, snapshots };
}
