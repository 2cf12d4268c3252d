import { type MouseEvent, useEffect, useMemo } from 'react';
import {
  createWidgetMemory,
  readRemembered,
  useWidgetKey,
  useWidgetMemory,
} from '../../../ground/desk/tabs/widget-memory';
import {
  NO_SELECTION,
  pruneSelectionState,
  rangeSelection,
  replaceSelection,
  type SelectionState,
  toggleSelection,
} from './model/selection';

const selections = createWidgetMemory<SelectionState>('selected-positions', NO_SELECTION);

/**
 * The positions chosen for a batch. Without the Ctrl or Shift key a click begins no choice, but changes one. A position
 * that has been closed is chosen no more, also when its contract is bought anew.
 */
export function useRowSelection(widgetId: string, rowIds: readonly string[], areAllThere: boolean) {
  const [state, setState] = useWidgetMemory(selections, widgetId);
  const key = useWidgetKey(widgetId);
  const pruned = useMemo(() => pruneSelectionState(state, new Set(rowIds)), [state, rowIds]);
  useEffect(() => {
    if (areAllThere && pruned !== state) setState(pruned);
  }, [areAllThere, pruned, state, setState]);
  const { selectedRowIds, anchorId } = pruned;
  return {
    selectedRowIds,
    clear: () => setState(NO_SELECTION),
    /** An answer may have taken its time: what the user has chosen meanwhile stays. */
    drop(rowIds: ReadonlySet<string>) {
      const latest = readRemembered(selections, key);
      const others = [...latest.selectedRowIds].filter((id) => !rowIds.has(id));
      setState(pruneSelectionState(latest, new Set(others)));
    },
    click(rowId: string, shownRowIds: readonly string[], event: MouseEvent) {
      if (event.shiftKey) setState(rangeSelection(shownRowIds, anchorId, rowId));
      else if (event.ctrlKey || event.metaKey) setState(toggleSelection(selectedRowIds, rowId));
      else if (selectedRowIds.size > 0) setState(replaceSelection(rowId));
    },
  };
}
