import { ApiError } from '../client/api-error';
import { servicePath } from '../client/service-path';
import { collectSpreads, consistent, type SnapshotScope } from './snapshot-read';
import {
  type CalendarSpreadRow,
  type CalendarSpreadSummary,
  type IntercommodityPair,
  type IntercommoditySpreadRow,
  type IntercommoditySpreadSummary,
  SPREAD_DETAIL_PATHS,
  SPREAD_DETAILS,
  SPREAD_PATHS,
  type SpreadBandPoint,
  type SpreadContract,
  type SpreadMeta,
  type SpreadMinutePoint,
  type SpreadProductRow,
  type SpreadQuote,
  type SpreadReference,
  type SpreadSeasonPoint,
  type SpreadSummary,
} from './spreads-contract';

/** Without a price of one of its legs, a spread has a status and nothing else. */
export type LatestSpread = Partial<Omit<SpreadQuote, 'spread'>> & { spread: number | null };

export type OverlayPoint = Pick<SpreadSeasonPoint, 'relative_day' | 'spread' | 'trading_day'>;

/** How a spread went in one year. */
export interface OverlaySeries {
  year: number;
  selected: boolean;
  points: OverlayPoint[];
}

/** All that is known of a spread in one year. */
export type SpreadDetail<Summary = SpreadSummary> = Summary & {
  meta: SpreadMeta;
  latest: LatestSpread;
  reference: SpreadReference;
  /** The same over the last five years. */
  recent_reference: SpreadReference;
  chart: SpreadBandPoint[];
  overlay: OverlaySeries[];
  intraday: SpreadMinutePoint[];
  contracts: SpreadContract[];
};

export type CalendarSpreadDetail = SpreadDetail<CalendarSpreadSummary>;
export type IntercommoditySpreadDetail = SpreadDetail<IntercommoditySpreadSummary>;

type Kind = keyof typeof SPREAD_DETAIL_PATHS;

/** Grouped by year, in the order in which the years first appear. */
function overlayOf(points: readonly SpreadSeasonPoint[]): OverlaySeries[] {
  const series = new Map<number, OverlaySeries>();
  for (const { year, selected, ...point } of points) {
    let own = series.get(year);
    if (!own) {
      own = { year, selected, points: [] };
      series.set(year, own);
    }
    own.points.push(point);
  }
  return [...series.values()];
}

async function latestYear(kind: Kind, family: string, { collect }: SnapshotScope): Promise<number> {
  let year: number | undefined;
  if (kind === 'calendar') {
    const { data } = await collect<{ year: number }>(servicePath(SPREAD_PATHS.calendarYears, { family }));
    if (data.length > 0) year = Math.max(...data.map((row) => row.year));
  } else {
    const query = { pair_id: family.split(':', 1)[0] };
    const { data } = await collect<IntercommoditySpreadRow>(SPREAD_PATHS.pairSpreads, query);
    year = data.find((row) => row.family_id === family)?.selected_year;
  }
  if (year === undefined) throw new ApiError('该价差暂无可用年度');
  return year;
}

const readDetail = <Summary extends object>(
  kind: Kind,
  family: string,
  year: number | undefined,
  signal: AbortSignal,
): Promise<SpreadDetail<Summary>> =>
  consistent(async (scope) => {
    const { get, collect } = scope;
    const shownYear = year ?? (await latestYear(kind, family, scope));
    const base = servicePath(SPREAD_DETAIL_PATHS[kind], { family: `${family}@${shownYear}` });
    const summary = await get<Summary>(base);
    const [latest, reference, recent, chart, seasons, intraday, contracts] = await Promise.all([
      get<LatestSpread>(base + SPREAD_DETAILS.quote),
      get<SpreadReference>(base + SPREAD_DETAILS.position, { window: 'all' }),
      get<SpreadReference>(base + SPREAD_DETAILS.position, { window: '5y' }),
      collect<SpreadBandPoint>(base + SPREAD_DETAILS.bands),
      collect<SpreadSeasonPoint>(base + SPREAD_DETAILS.seasons),
      collect<SpreadMinutePoint>(base + SPREAD_DETAILS.minutes),
      collect<SpreadContract>(base + SPREAD_DETAILS.contracts),
    ]);
    return {
      ...summary.data,
      meta: summary.meta,
      latest: latest.data,
      reference: reference.data,
      recent_reference: recent.data,
      chart: chart.data,
      overlay: overlayOf(seasons.data),
      intraday: intraday.data,
      contracts: contracts.data,
    };
  }, signal);

const calendarRows = (query: { product_id?: string; core_only: boolean }) =>
  [SPREAD_PATHS.calendarSpreads, query] as const;

/** Spreads of two months of a product ("calendar") and of two products in a month ("intercommodity"). */
export const spreadsApi = {
  async calendarProducts(signal: AbortSignal) {
    const { data: items, meta } = await collectSpreads<SpreadProductRow>(SPREAD_PATHS.products, {}, signal);
    return { meta, items };
  },
  /** Those of all products; `core` for the common ones only. */
  async calendarCloud(core: boolean, signal: AbortSignal) {
    const { data, meta } = await collectSpreads<CalendarSpreadRow>(
      ...calendarRows({ core_only: core }),
      signal,
    );
    return { meta, items: data, core_only: core };
  },
  /** Those of one product. */
  calendarBoard: (productId: string, core: boolean, signal: AbortSignal) =>
    consistent(async ({ collect }) => {
      const query = { product_id: productId, core_only: core };
      const { data: items, meta } = await collect<CalendarSpreadRow>(...calendarRows(query));
      const [row] = items;
      if (row) {
        const { name, symbol, exchange } = row;
        const product: SpreadProductRow = { id: row.product_id, name, symbol, exchange, tier_counts: {} };
        return { meta, product, items };
      }
      const products = await collect<SpreadProductRow>(SPREAD_PATHS.products);
      return { meta, product: products.data.find(({ id }) => id === productId), items };
    }, signal),
  intercommodityCloud: (signal: AbortSignal) =>
    consistent(async ({ collect }) => {
      const { data: items, meta } = await collect<IntercommoditySpreadRow>(SPREAD_PATHS.pairSpreads);
      const pairs = await collect<IntercommodityPair>(SPREAD_PATHS.pairs);
      return { meta, items, pairs: pairs.data };
    }, signal),
  /** Of the latest year unless one is named. */
  calendarDetail: (family: string, year: number | undefined, signal: AbortSignal) =>
    readDetail<CalendarSpreadSummary>('calendar', family, year, signal),
  intercommodityDetail: (family: string, year: number | undefined, signal: AbortSignal) =>
    readDetail<IntercommoditySpreadSummary>('intercommodity', family, year, signal),
};
