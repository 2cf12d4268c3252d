import type { RowData } from '@tanstack/react-table';
import { type CSSProperties, type RefObject, useLayoutEffect } from 'react';
import type { TableColumn } from './table-model';

const offsetOf = (side: 'left' | 'right', position: number) => `--pinned-${side}-${position}`;

/** Keeps the cells of a pinned column at their edge; nothing for other columns. */
export function getPinnedStyles<T extends RowData>(column: TableColumn<T>): CSSProperties | undefined {
  const pinned = column.getIsPinned();
  if (!pinned) return undefined;
  // The sum of the widths between the edge and the column, as `usePinnedOffsets` measures it.
  const side = pinned === 'start' ? 'left' : 'right';
  return {
    position: 'sticky',
    [side]: `var(${offsetOf(side, column.getIndex(pinned))}, 0px)`,
    zIndex: 10,
  };
}

/** A rule between pinned columns and those that scroll beneath them, shown while some do. */
export function getPinnedEdgeClass<T extends RowData>(column: TableColumn<T>): string | undefined {
  const pinned = column.getIsPinned();
  if (pinned === 'start' && column.getIsLastColumn('start')) {
    return '[@container_scroll-state(scrollable:left)]:border-r [@container_scroll-state(scrollable:left)]:border-r-input';
  }
  if (pinned === 'end' && column.getIsFirstColumn('end')) {
    return '[@container_scroll-state(scrollable:right)]:border-l [@container_scroll-state(scrollable:right)]:border-l-input';
  }
  return undefined;
}

/**
 * Measures the header cells of pinned columns and gives the table their distances from the edges as style
 * variables. So no row is drawn again when a column changes its width.
 */
export function usePinnedOffsets(table: RefObject<HTMLTableElement | null>, columns: readonly unknown[]) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: other columns have other header cells
  useLayoutEffect(() => {
    const element = table.current;
    if (!element) return;
    const headers = (side: string) => [...element.querySelectorAll(`thead th[data-pinned="${side}"]`)];
    const sides = [
      ['left', headers('start')],
      ['right', headers('end')],
    ] as const;
    const widths = new Map<Element, number>();

    const observer = new ResizeObserver((entries) => {
      for (const { target, borderBoxSize } of entries) widths.set(target, borderBoxSize[0]?.inlineSize ?? 0);
      for (const [side, cells] of sides) {
        let offset = 0;
        const order = cells.map((cell, position) => ({ cell, position }));
        for (const { cell, position } of side === 'left' ? order : order.reverse()) {
          element.style.setProperty(offsetOf(side, position), `${offset}px`);
          offset += widths.get(cell) ?? 0;
        }
      }
    });
    for (const cell of sides.flatMap(([, cells]) => cells)) observer.observe(cell);
    return () => observer.disconnect();
  }, [table, columns]);
}
