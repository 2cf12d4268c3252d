import { useMemo } from 'react';
import type { IntercommodityPair, IntercommoditySpreadRow } from '@/http/spreads/spreads-contract';
import { referencePercentile } from '../../../shared/spread-matrix/rules/position-bands';
import { byText, matcherOf, type SortOrder, searchText } from '../filter/search-words';
import { icMonth, icPairLabel, pairSearch, pairSector } from './pair-texts';

export interface PairFilter {
  search: string;
  /** Each is "all", or one of its own. */
  pair: string;
  sector: string;
  year: string;
  month: string;
  recent: boolean;
  sort: SortOrder;
}

export interface PairGroup {
  pair: IntercommodityPair;
  items: IntercommoditySpreadRow[];
  /** How many spreads it has, whatever is filtered. */
  total: number;
  score: number;
}

export interface PairSector {
  name: string;
  pairs: PairGroup[];
}

const ALL = 'all';

export const yearOf = ({ actual_delivery_month: month }: IntercommoditySpreadRow): string =>
  String(Math.floor(month / 100));

/** The spreads that pass the filter, the next to be delivered first. Those of a pair that is not listed are left out. */
export function filterPairSpreads(
  rows: readonly IntercommoditySpreadRow[],
  pairs: ReadonlyMap<string, IntercommodityPair>,
  filter: Omit<PairFilter, 'recent' | 'sort'>,
): IntercommoditySpreadRow[] {
  const matches = matcherOf(filter.search);
  const allows = (wanted: string, value: string) => wanted === ALL || wanted === value;
  return rows
    .filter((row) => {
      const pair = pairs.get(row.pair_id);
      if (!pair) return false;
      const month = row.actual_delivery_month;
      return (
        allows(filter.pair, row.pair_id) &&
        allows(filter.sector, pairSector(pair)) &&
        allows(filter.year, yearOf(row)) &&
        allows(filter.month, String(row.delivery_month)) &&
        matches(searchText([pairSearch(pair), month, icMonth(month), row.a_contract, row.b_contract]))
      );
    })
    .sort((a, b) => a.actual_delivery_month - b.actual_delivery_month);
}

const scoreOf = (items: readonly IntercommoditySpreadRow[], recent: boolean): number =>
  Math.max(...items.map((row) => Math.abs((referencePercentile(row, recent) ?? 50) - 50)));

/** The filtered spreads by pair, and the pairs by sector in the service's order. */
export function groupPairSpreads(
  filtered: readonly IntercommoditySpreadRow[],
  rows: readonly IntercommoditySpreadRow[],
  pairs: readonly IntercommodityPair[],
  { recent, sort }: Pick<PairFilter, 'recent' | 'sort'>,
): PairSector[] {
  const groups = pairs.flatMap((pair): PairGroup[] => {
    const isOwn = (row: IntercommoditySpreadRow) => row.pair_id === pair.id;
    const items = filtered.filter(isOwn);
    if (items.length === 0) return [];
    return [{ pair, items, total: rows.filter(isOwn).length, score: scoreOf(items, recent) }];
  });
  const byLabel = byText<PairGroup>(({ pair }) => icPairLabel(pair));
  const sectors = [...new Set(pairs.map(pairSector))];
  return sectors
    .map((name) => ({
      name,
      pairs: groups
        .filter(({ pair }) => pairSector(pair) === name)
        .sort((a, b) => (sort === 'extreme' ? b.score - a.score : 0) || byLabel(a, b)),
    }))
    .filter((sector) => sector.pairs.length > 0);
}

/** What passes the filter, and all sectors that one can choose among. */
export const useIntercommodityFilters = (
  rows: readonly IntercommoditySpreadRow[],
  pairs: readonly IntercommodityPair[],
  pairMap: ReadonlyMap<string, IntercommodityPair>,
  filter: PairFilter,
) =>
  useMemo(
    () => ({
      sectorGroups: groupPairSpreads(filterPairSpreads(rows, pairMap, filter), rows, pairs, filter),
      sectors: [...new Set(pairs.map(pairSector))],
    }),
    [rows, pairs, pairMap, filter],
  );
