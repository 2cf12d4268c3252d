import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { SearchToolEntry } from './tool-entries';
import type { WatchEntry } from './watch-entries';

export type ProfileRowItem = {
  kind: 'profile';
  profile: ProductProfile;
  /** The month that a contract code named. */
  expiration?: string;
};
export type WatchRowItem = { kind: 'watch'; entry: WatchEntry };
export type ToolRowItem = { kind: 'tool'; tool: SearchToolEntry };
export type SelectableListRow = ProfileRowItem | WatchRowItem | ToolRowItem;
export type SymbolListRow = SectionRow | SelectableListRow;

export const RESULT_ROW_OVERSCAN = 6;
export const RESULT_ROW_GAP_PX = 8;

/** Heights in pixels until a row is measured. */
const ROW_ESTIMATES = {
  section: { desktop: 28, mobile: 28 },
  profile: { desktop: 130, mobile: 152 },
  watch: { desktop: 88, mobile: 108 },
  tool: { desktop: 64, mobile: 72 },
} as const;

export function estimateResultRowSize({ kind }: Pick<SymbolListRow, 'kind'>, isMobile: boolean): number {
  return ROW_ESTIMATES[kind][isMobile ? 'mobile' : 'desktop'];
}

export const SECTION_LABELS = { tool: '工具', profile: '品种' } as const;
export type SectionId = keyof typeof SECTION_LABELS;
export type SectionRow = { kind: 'section'; id: SectionId; label: string };

/** The filter chips of each variant of the search; it opens with the first. */
export const CATALOG_MODES = [
  { key: 'sector', label: '板块' },
  { key: 'exchange', label: '交易所' },
  { key: 'watch', label: '自选' },
] as const;
export const OMNISEARCH_MODES = [
  { key: 'all', label: '全部' },
  { key: 'profile', label: '品种' },
  { key: 'tool', label: '工具' },
] as const;

/** The rows under their heading; none at all without rows. */
export function appendSection<Row extends { kind: string }>(
  id: SectionId,
  items: readonly Row[],
): (SectionRow | Row)[] {
  if (items.length === 0) return [];
  return [{ kind: 'section', id, label: SECTION_LABELS[id] }, ...items];
}

export function isSelectableListRow<Row extends { kind: string }>(row: Row): row is Exclude<Row, SectionRow> {
  return row.kind !== 'section';
}

/** The row to highlight next; stepping stays at the ends, and there is none in a list of headings. */
export function getNextResultIndex(
  currentIndex: number | null,
  direction: 'up' | 'down',
  rows: readonly { kind: string }[],
): number | null {
  const selectable = rows.flatMap((row, index) => (isSelectableListRow(row) ? index : []));
  const position = currentIndex === null ? -1 : selectable.indexOf(currentIndex);
  if (position < 0) return selectable.at(direction === 'down' ? 0 : -1) ?? null;
  return selectable[position + (direction === 'down' ? 1 : -1)] ?? currentIndex;
}
