import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { SearchToolEntry } from './tool-entries';
import type { WatchEntry } from './watch-entries';

type ProfileRowItem = {
  kind: 'profile';
  profile: ProductProfile;
  /** The month that a contract code named. */
  expiration?: string;
};
type WatchRowItem = { kind: 'watch'; entry: WatchEntry };
type ToolRowItem = { kind: 'tool'; tool: SearchToolEntry };
export type SelectableListRow = ProfileRowItem | WatchRowItem | ToolRowItem;
export type SymbolListRow = SectionRow | SelectableListRow;

export const RESULT_ROW_OVERSCAN = 6;
export const RESULT_ROW_GAP_PX = 8;

/** Heights in pixels until a row is measured. */
export const SECTION_ROW_ESTIMATE = 28;
export const PROFILE_ROW_ESTIMATE_DESKTOP = 130;
export const PROFILE_ROW_ESTIMATE_MOBILE = 152;
export const WATCH_ROW_ESTIMATE_DESKTOP = 88;
export const WATCH_ROW_ESTIMATE_MOBILE = 108;
export const TOOL_ROW_ESTIMATE_DESKTOP = 64;
export const TOOL_ROW_ESTIMATE_MOBILE = 72;

const ROW_ESTIMATES = {
  section: [SECTION_ROW_ESTIMATE, SECTION_ROW_ESTIMATE],
  profile: [PROFILE_ROW_ESTIMATE_DESKTOP, PROFILE_ROW_ESTIMATE_MOBILE],
  watch: [WATCH_ROW_ESTIMATE_DESKTOP, WATCH_ROW_ESTIMATE_MOBILE],
  tool: [TOOL_ROW_ESTIMATE_DESKTOP, TOOL_ROW_ESTIMATE_MOBILE],
} as const;

export function estimateResultRowSize({ kind }: Pick<SymbolListRow, 'kind'>, isMobile: boolean): number {
  const [desktop, mobile] = ROW_ESTIMATES[kind];
  return isMobile ? mobile : desktop;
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

/** Where the highlight stays when the rows have changed beneath it. */
export function keepResultIndex(
  currentIndex: number | null,
  rows: readonly { kind: string }[],
): number | null {
  if (currentIndex === null || rows.length === 0) return null;
  const index = Math.min(currentIndex, rows.length - 1);
  const row = rows[index];
  return row && isSelectableListRow(row) ? index : getNextResultIndex(null, 'down', rows);
}
