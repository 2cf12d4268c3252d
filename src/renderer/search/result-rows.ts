/** Heights in pixels until a row is measured. */
export const RESULT_ROW_OVERSCAN = 6;
export const RESULT_ROW_GAP_PX = 8;
export const SECTION_ROW_ESTIMATE = 28;
export const PROFILE_ROW_ESTIMATE_DESKTOP = 130;
export const PROFILE_ROW_ESTIMATE_MOBILE = 152;
export const WATCH_ROW_ESTIMATE_DESKTOP = 88;
export const WATCH_ROW_ESTIMATE_MOBILE = 108;
export const TOOL_ROW_ESTIMATE_DESKTOP = 64;
export const TOOL_ROW_ESTIMATE_MOBILE = 72;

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
