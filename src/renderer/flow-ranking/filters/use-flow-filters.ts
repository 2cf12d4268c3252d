/*
 * Keeps two references to filters in one state: edits replace the shown one, and the asked one
 * catches up after a pause or at once through askNow. They are compared by identity, so the same
 * object in both means that nothing is waiting.
 */
import { useCallback, useEffect, useState } from 'react';
import { createDefaultFilters, type DteRange, type FlowFilters } from './flow-filters';

const TYPING_PAUSE_MS = 300;

/**
 * The filters as the panel shows them, and as the service is asked: that waits for a pause, since every request
 * ranks all options of the market.
 */
export function useFlowFilters() {
  const [{ shown, asked }, update] = useState(() => {
    const filters = createDefaultFilters();
    return { shown: filters, asked: filters };
  });
  // Reads the state inside the updater, so a call right after an edit in the same event includes
  // that edit.
  const askNow = useCallback(
    () =>
      update((state) => (state.shown === state.asked ? state : { shown: state.shown, asked: state.shown })),
    [],
  );
  // Each edit clears the timer and starts another: edits at 0 and 200 ms change the asked filters
  // once, at 500 ms.
  useEffect(() => {
    if (shown === asked) return;
    const timer = setTimeout(askNow, TYPING_PAUSE_MS);
    return () => clearTimeout(timer);
  }, [shown, asked, askNow]);

  const setDteRange = useCallback(
    (dteRange: DteRange) => update((state) => ({ ...state, shown: { ...state.shown, dteRange } })),
    [],
  );
  const setFilterValue = useCallback(
    (field: string, bound: 'min' | 'max', text: string) =>
      update((state) => {
        const { filterValues } = state.shown;
        // Later entries win: empty bounds for a new field, then its present ones, then the new
        // text.
        const value = { min: '', max: '', ...filterValues[field], [bound]: text };
        return { ...state, shown: { ...state.shown, filterValues: { ...filterValues, [field]: value } } };
      }),
    [],
  );
  // One object for both, so no timer starts.
  const replace = useCallback((filters: FlowFilters) => update({ shown: filters, asked: filters }), []);
  return { shown, asked, askNow, setDteRange, setFilterValue, replace };
}
