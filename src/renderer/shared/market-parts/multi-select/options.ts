import { compareChinese } from '@/shared-core/products/product-order';
import { getSearchTokens, scoreProduct } from '@/shared-core/products/product-search';

export type MultiSelectOption = {
  value: string;
  label: string;
  /** The code of the underlying product. */
  underlying: string;
  group?: { key: string; label: string };
};

export type OptionGroup = { key: string; label: string | undefined; options: MultiSelectOption[] };

const UNGROUPED = '__ungrouped__';

function matches({ group, label, value, underlying }: MultiSelectOption, query: string): boolean {
  return (
    [group?.label ?? '', label, value, underlying].join(' ').toLowerCase().includes(query) ||
    // In pinyin: doupo, or dp.
    getSearchTokens(label).some((spelt) => spelt.startsWith(query))
  );
}

/** The options that match the search, sorted and cut into their groups. */
export function groupOptions(options: readonly MultiSelectOption[], query: string): OptionGroup[] {
  const shown = options
    .filter((option) => query === '' || matches(option, query))
    .sort(
      (a, b) =>
        compareChinese(a.group?.label ?? '', b.group?.label ?? '') ||
        compareChinese(a.underlying, b.underlying) ||
        compareChinese(a.label, b.label),
    );

  const groups = new Map<string, OptionGroup>();
  for (const option of shown) {
    const key = option.group?.key ?? UNGROUPED;
    const group = groups.get(key) ?? { key, label: option.group?.label, options: [] };
    groups.set(key, group);
    group.options.push(option);
  }
  return [...groups.values()];
}

/** The option that a search names best, or the only one that it finds, by its group or otherwise. */
export function findBestOption(groups: readonly OptionGroup[], query: string): MultiSelectOption | undefined {
  const shown = query === '' ? [] : groups.flatMap(({ options }) => options);
  const [best] = shown
    .map((option) => ({ option, score: scoreProduct(option.underlying, option.label, query) }))
    .sort((one, other) => other.score - one.score);
  return best && (best.score > 0 || shown.length === 1) ? best.option : undefined;
}

/** Adds what is missing of the given values, or takes them all away when none is. */
export function toggleValues(chosen: readonly string[], values: readonly string[]): string[] {
  const missing = values.filter((value) => !chosen.includes(value));
  return missing.length > 0 ? [...chosen, ...missing] : chosen.filter((value) => !values.includes(value));
}

/** How much of a list is chosen, as a select-all box shows it. */
export function shareOf(values: readonly string[], chosen: ReadonlySet<string>): 'all' | 'some' | 'none' {
  const count = values.filter((value) => chosen.has(value)).length;
  if (count === 0) return 'none';
  return count === values.length ? 'all' : 'some';
}
