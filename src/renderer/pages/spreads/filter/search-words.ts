/** Whether every word of a search occurs somewhere. */
export function matcherOf(search: string): (text: string) => boolean {
  const words = search.trim().toLowerCase().split(/\s+/).filter(Boolean);
  return (text) => words.every((word) => text.includes(word));
}

export const searchText = (parts: readonly (string | number | null | undefined)[]): string =>
  parts
    .map((part) => part ?? '')
    .join(' ')
    .toLowerCase();

export type SortOrder = 'extreme' | 'name';

const chinese = new Intl.Collator('zh-CN');

export const byText =
  <Item>(textOf: (item: Item) => string) =>
  (a: Item, b: Item): number =>
    chinese.compare(textOf(a), textOf(b));
