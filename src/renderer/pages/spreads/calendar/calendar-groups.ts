import { useMemo } from 'react';
import type { CalendarSpreadRow } from '@/http/spreads/spreads-contract';
import { toChartYYMM } from '@/shared-core/instruments/expiry';
import { isExtreme, referencePercentile } from '../../../shared/spread-matrix/rules/position-bands';
import { byMonthPair, padMonth } from '../../../shared/spread-matrix/rules/spread-texts';
import { byText, matcherOf, type SortOrder, searchText } from '../filter/search-words';

export interface CalendarFilter {
  search: string;
  sector: string;
  exchange: string;
  /** "01" to "12", on either side. */
  month: string;
  recent: boolean;
  sort: SortOrder;
  watchOnly: boolean;
}

export interface CalendarSector {
  name: string;
  count: number;
  products: CalendarSpreadRow[][];
}

export const ALL = 'all';

const sectorOrder: readonly string[] = [
  '黑色建材',
  '有色金属',
  '贵金属',
  '能源化工',
  '橡胶',
  '油脂油料',
  '农产品',
  '新能源·金属',
  '股指·国债',
  '航运',
  '其他品种',
];
const UNLISTED = 100;

function rankOf(sector: string): number {
  const index = sectorOrder.indexOf(sector);
  return index === -1 ? UNLISTED : index;
}

export const bySector = (a: string, b: string): number =>
  rankOf(a) - rankOf(b) || byText<string>((name) => name)(a, b);

/** Contracts as their exchange writes them, and with the whole month: 2605 finds SR605, too. */
const searchTextOf = (row: CalendarSpreadRow): string => {
  const contracts = [row.near_contract, row.far_contract];
  const withWholeMonths = contracts.map((code) => row.symbol + toChartYYMM(code));
  return searchText([row.name, row.exchange, row.family.label, ...contracts, ...withWholeMonths]);
};

/** How far from the middle a product's spreads at the ends of history lie. */
function scoreOf(rows: readonly CalendarSpreadRow[], recent: boolean): number {
  const distances = rows.map((row) => {
    const percentile = referencePercentile(row, recent);
    return percentile !== null && isExtreme(percentile) ? Math.abs(percentile - 50) : 0;
  });
  return Math.max(0, ...distances);
}

function sortProducts(products: CalendarSpreadRow[][], { sort, recent }: CalendarFilter) {
  const byName = byText<CalendarSpreadRow[]>(([row]) => row?.name ?? '');
  const scores = new Map(products.map((rows) => [rows, sort === 'extreme' ? scoreOf(rows, recent) : 0]));
  return products.sort((a, b) => (scores.get(b) ?? 0) - (scores.get(a) ?? 0) || byName(a, b));
}

/** The spreads that pass the filter, by sector and product. */
export function groupCalendarSpreads(
  rows: readonly CalendarSpreadRow[],
  filter: CalendarFilter,
  watchSet: ReadonlySet<string>,
): CalendarSector[] {
  const { sector, exchange, month, watchOnly } = filter;
  const matches = matcherOf(filter.search);
  const sectors = new Map<string, Map<string, CalendarSpreadRow[]>>();
  for (const row of rows) {
    const { near_month: near, far_month: far } = row.family;
    if (sector !== ALL && row.sector !== sector) continue;
    if (exchange !== ALL && row.exchange !== exchange) continue;
    if (month !== ALL && padMonth(near) !== month && padMonth(far) !== month) continue;
    if (watchOnly && !watchSet.has(row.family_id)) continue;
    if (!matches(searchTextOf(row))) continue;
    const products = sectors.get(row.sector) ?? new Map<string, CalendarSpreadRow[]>();
    sectors.set(row.sector, products);
    const product = products.get(row.product_id);
    if (product) product.push(row);
    else products.set(row.product_id, [row]);
  }
  return [...sectors]
    .sort(([a], [b]) => bySector(a, b))
    .map(([name, products]) => {
      const lists = [...products.values()].map((list) => list.sort(byMonthPair));
      return {
        name,
        count: lists.reduce((count, list) => count + list.length, 0),
        products: sortProducts(lists, filter),
      };
    });
}

export const useCalendarCloudFilters = (
  rows: readonly CalendarSpreadRow[],
  filter: CalendarFilter,
  watchSet: ReadonlySet<string>,
): CalendarSector[] => useMemo(() => groupCalendarSpreads(rows, filter, watchSet), [rows, filter, watchSet]);
