import { compareChinese, getProductSectorRank } from './product-order';
import { trimmedText } from './product-profile';

export interface FilterOption {
  icon: string;
  label: string;
  value: string;
}

function toFilterOptions<T>(
  items: readonly T[],
  codeOf: (item: T) => unknown,
  labelOf: (item: T) => unknown,
) {
  const options = new Map<string, FilterOption>();
  for (const item of items) {
    const value = trimmedText(codeOf(item));
    if (value) options.set(value, { icon: value, label: trimmedText(labelOf(item)) || value, value });
  }
  return [...options.values()];
}

export function normalizeSectorOptions(
  items: readonly { sector?: unknown; sector_alias?: unknown }[],
): FilterOption[] {
  return toFilterOptions(
    items,
    (item) => item.sector,
    (item) => item.sector_alias,
  );
}

export function normalizeExchangeOptions(
  items: readonly { exchange?: unknown; exchange_name?: unknown }[],
): FilterOption[] {
  return toFilterOptions(
    items,
    (item) => item.exchange,
    (item) => item.exchange_name,
  );
}

/** Puts the option that filters nothing first. */
export function prependAllFilterOption(
  type: 'sector' | 'exchange',
  options: readonly FilterOption[],
): FilterOption[] {
  return [{ icon: '', label: type === 'sector' ? '全部板块' : '全部交易所', value: '' }, ...options];
}

export interface FacetOption {
  value: string;
  label: string;
}

/** One option for each value that occurs, with its count; the empty value stands for all. */
export function buildFacetOptions(
  counts: ReadonlyMap<string, number>,
  labels: ReadonlyMap<string, string>,
): FacetOption[] {
  const options = [...counts]
    .map(([value, count]) => ({ value, name: labels.get(value) ?? value, count }))
    .sort(
      (a, b) =>
        getProductSectorRank(a.value) - getProductSectorRank(b.value) || compareChinese(a.name, b.name),
    )
    .map(({ value, name, count }) => ({ value, label: `${name} ${count}` }));
  return [{ value: '', label: '全部' }, ...options];
}
