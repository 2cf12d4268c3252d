/** The rows that were chosen for a batch, and the one from which a range extends. */
export interface SelectionState {
  readonly selectedRowIds: ReadonlySet<string>;
  readonly anchorId: string | null;
}

export const NO_SELECTION: SelectionState = { selectedRowIds: new Set(), anchorId: null };

export const replaceSelection = (targetId: string): SelectionState => ({
  selectedRowIds: new Set([targetId]),
  anchorId: targetId,
});

export function toggleSelection(selectedRowIds: ReadonlySet<string>, rowId: string): SelectionState {
  const next = new Set(selectedRowIds);
  if (!next.delete(rowId)) next.add(rowId);
  return next.size > 0 ? { selectedRowIds: next, anchorId: rowId } : NO_SELECTION;
}

/** From the anchor to the target; the anchor stays, so that the next range begins there too. */
export function rangeSelection(
  shownRowIds: readonly string[],
  anchorId: string | null,
  targetId: string,
): SelectionState {
  const [from, to] = [anchorId === null ? -1 : shownRowIds.indexOf(anchorId), shownRowIds.indexOf(targetId)];
  if (from < 0 || to < 0) return replaceSelection(targetId);
  const range = shownRowIds.slice(Math.min(from, to), Math.max(from, to) + 1);
  return { selectedRowIds: new Set(range), anchorId };
}

/** Without the rows that are gone; the same state when there are none. */
export function pruneSelectionState(state: SelectionState, existingIds: ReadonlySet<string>): SelectionState {
  const { selectedRowIds, anchorId } = state;
  const kept = [...selectedRowIds].filter((id) => existingIds.has(id));
  const keptAnchor = kept.length > 0 && anchorId !== null && existingIds.has(anchorId) ? anchorId : null;
  if (kept.length === selectedRowIds.size && keptAnchor === anchorId) return state;
  return { selectedRowIds: new Set(kept), anchorId: keptAnchor };
}
