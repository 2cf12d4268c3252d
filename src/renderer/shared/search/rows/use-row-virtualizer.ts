import { useVirtualizer } from '@tanstack/react-virtual';
import {
  estimateResultRowSize,
  RESULT_ROW_GAP_PX,
  RESULT_ROW_OVERSCAN,
  type SymbolListRow,
} from '../result-rows';

const EMBEDDED_OVERSCAN = 2;
const EMBEDDED_PROFILE_ESTIMATE = 72;

/**
 * A row that nobody has seen yet is as high as the last one of its kind, in this list or an earlier one: the rows
 * then stay where they were first drawn, and the list doesn't shrink while it scrolls.
 */
const typicalSizes = new Map<string, number>();

type RowVirtualizerOptions = {
  isMobile: boolean;
  embedded: boolean;
  getScrollElement: () => HTMLElement | null;
  getItemKey: (index: number) => string;
};

/** Which rows are in sight, and how high all of them are. */
export function useRowVirtualizer(rows: readonly SymbolListRow[], options: RowVirtualizerOptions) {
  const { isMobile, embedded, getScrollElement, getItemKey } = options;
  const sizeKey = (row: SymbolListRow) => [row.kind, isMobile, embedded].join();

  const estimate = (row: SymbolListRow) => {
    if (embedded && row.kind === 'profile') return EMBEDDED_PROFILE_ESTIMATE;
    return estimateResultRowSize(row, isMobile) + (row.kind === 'section' ? 0 : RESULT_ROW_GAP_PX);
  };
  return useVirtualizer({
    count: rows.length,
    getScrollElement,
    getItemKey,
    overscan: embedded ? EMBEDDED_OVERSCAN : RESULT_ROW_OVERSCAN,
    initialRect: { width: 0, height: 460 },
    estimateSize(index) {
      const row = rows[index];
      return row ? (typicalSizes.get(sizeKey(row)) ?? estimate(row)) : 0;
    },
    // The height in the layout: what the screen shows is smaller while the panel opens.
    measureElement(element: HTMLElement) {
      const size = element.offsetHeight;
      const row = rows[Number(element.dataset.index)];
      if (row && size > 0) typicalSizes.set(sizeKey(row), size);
      return size;
    },
  });
}
