import { readList, toFigureOrNull } from '@/shared-core/records';
import { ApiError } from '../client/api-error';
import { servicePath } from '../client/service-path';
import {
  readBandPoint,
  readCalendarRow,
  readCalendarSummary,
  readContract,
  readMinutePoint,
  readPair,
  readPairRow,
  readPairSummary,
  readProductRow,
  readQuote,
  readReference,
  readSeasonPoint,
} from './read-spreads';
import { collectSpreads, consistent, type SnapshotScope } from './snapshot-read';
import {
  type CalendarSpreadSummary,
  type IntercommoditySpreadSummary,
  type LatestSpread,
  SPREAD_DETAIL_PATHS,
  SPREAD_DETAILS,
  SPREAD_PATHS,
  type SpreadBandPoint,
  type SpreadContract,
  type SpreadMeta,
  type SpreadMinutePoint,
  type SpreadProductRow,
  type SpreadReference,
  type SpreadSeasonPoint,
  type SpreadSummary,
} from './spreads-contract';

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
  let year: number | null | undefined;
  if (kind === 'calendar') {
    const { data } = await collect(servicePath(SPREAD_PATHS.calendarYears, { family }));
    const years = readList(data, (row) => toFigureOrNull(row.year));
    if (years.length > 0) year = Math.max(...years);
  } else {
    const query = { pair_id: family.split(':', 1)[0] };
    const { data } = await collect(SPREAD_PATHS.pairSpreads, query);
    year = readList(data, readPairRow).find((row) => row.family_id === family)?.selected_year;
  }
  if (year === undefined || year === null) throw new ApiError('该价差暂无可用年度');
  return year;
}

const readDetail = <Summary extends object>(
  kind: Kind,
  readSummary: (summary: Record<string, unknown>) => Summary,
  family: string,
  year: number | null | undefined,
  signal: AbortSignal,
): Promise<SpreadDetail<Summary>> =>
  consistent(async (scope) => {
    const { get, collect } = scope;
    const shownYear = year ?? (await latestYear(kind, family, scope));
    const base = servicePath(SPREAD_DETAIL_PATHS[kind], { family: `${family}@${shownYear}` });
    const summary = await get<Record<string, unknown>>(base);
    const [latest, reference, recent, chart, seasons, intraday, contracts] = await Promise.all([
      get<unknown>(base + SPREAD_DETAILS.quote),
      get<unknown>(base + SPREAD_DETAILS.position, { window: 'all' }),
      get<unknown>(base + SPREAD_DETAILS.position, { window: '5y' }),
      collect(base + SPREAD_DETAILS.bands),
      collect(base + SPREAD_DETAILS.seasons),
      collect(base + SPREAD_DETAILS.minutes),
      collect(base + SPREAD_DETAILS.contracts),
    ]);
    return {
      ...readSummary(summary.data),
      meta: summary.meta,
      latest: readQuote(latest.data),
      reference: readReference(reference.data),
      recent_reference: readReference(recent.data),
      chart: readList(chart.data, readBandPoint),
      overlay: overlayOf(readList(seasons.data, readSeasonPoint)),
      intraday: readList(intraday.data, readMinutePoint),
      contracts: readList(contracts.data, readContract),
    };
  }, signal);

const calendarRows = (query: { product_id?: string; core_only: boolean }) =>
  [SPREAD_PATHS.calendarSpreads, query] as const;

/** Spreads of two months of a product ("calendar") and of two products in a month ("intercommodity"). */
export const spreadsApi = {
  async calendarProducts(signal: AbortSignal) {
    const { data, meta } = await collectSpreads(SPREAD_PATHS.products, {}, signal);
    return { meta, items: readList(data, readProductRow) };
  },
  /** Those of all products; `core` for the common ones only. */
  async calendarCloud(core: boolean, signal: AbortSignal) {
    const { data, meta } = await collectSpreads(...calendarRows({ core_only: core }), signal);
    return { meta, items: readList(data, readCalendarRow), core_only: core };
  },
  /** Those of one product. */
  calendarBoard: (productId: string, core: boolean, signal: AbortSignal) =>
    consistent(async ({ collect }) => {
      const query = { product_id: productId, core_only: core };
      const { data, meta } = await collect(...calendarRows(query));
      const items = readList(data, readCalendarRow);
      const [row] = items;
      if (row) {
        const { name, symbol, exchange } = row;
        const product: SpreadProductRow = { id: row.product_id, name, symbol, exchange, tier_counts: {} };
        return { meta, product, items };
      }
      const products = readList((await collect(SPREAD_PATHS.products)).data, readProductRow);
      return { meta, product: products.find(({ id }) => id === productId), items };
    }, signal),
  intercommodityCloud: (signal: AbortSignal) =>
    consistent(async ({ collect }) => {
      const { data, meta } = await collect(SPREAD_PATHS.pairSpreads);
      const pairs = await collect(SPREAD_PATHS.pairs);
      return { meta, items: readList(data, readPairRow), pairs: readList(pairs.data, readPair) };
    }, signal),
  /** Of the latest year unless one is named. */
  calendarDetail: (family: string, year: number | null | undefined, signal: AbortSignal) =>
    readDetail('calendar', readCalendarSummary, family, year, signal),
  intercommodityDetail: (family: string, year: number | null | undefined, signal: AbortSignal) =>
    readDetail('intercommodity', readPairSummary, family, year, signal),
};
