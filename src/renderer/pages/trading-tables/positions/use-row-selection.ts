import { type MouseEvent, useMemo, useState } from 'react';
import {
  NO_SELECTION,
  pruneSelectionState,
  rangeSelection,
  replaceSelection,
  type SelectionState,
  toggleSelection,
} from './model/selection';

/** The positions chosen for a batch. Without the Ctrl or Shift key a click begins no choice, but changes one. */
export function useRowSelection(rowIds: readonly string[]) {
  const [state, setState] = useState<SelectionState>(NO_SELECTION);
  const pruned = useMemo(() => pruneSelectionState(state, new Set(rowIds)), [state, rowIds]);
  const { selectedRowIds, anchorId } = pruned;
  return {
    selectedRowIds,
    clear: () => setState(NO_SELECTION),
    click(rowId: string, shownRowIds: readonly string[], event: MouseEvent) {
      if (event.shiftKey) setState(rangeSelection(shownRowIds, anchorId, rowId));
      else if (event.ctrlKey || event.metaKey) setState(toggleSelection(selectedRowIds, rowId));
      else if (selectedRowIds.size > 0) setState(replaceSelection(rowId));
    },
  };
}
