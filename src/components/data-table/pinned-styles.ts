import type { RowData } from '@tanstack/react-table';
import { type CSSProperties, type RefObject, useLayoutEffect } from 'react';
import type { TableColumn } from './table-model';

const offsetOf = (side: 'left' | 'right', position: number) => `--pinned-${side}-${position}`;

/** Where the cells of a pinned column stay while they stick; nothing for other columns. */
export function getPinnedStyles<T extends RowData>(column: TableColumn<T>): CSSProperties | undefined {
  const pinned = column.getIsPinned();
  if (!pinned) return undefined;
  // The sum of the widths between the edge and the column, as `useStickyEdges` measures it.
  const side = pinned === 'start' ? 'left' : 'right';
  return {
    [side]: `var(${offsetOf(side, column.getIndex(pinned))}, 0px)`,
    zIndex: 10,
  };
}

/** The pointer or the keys are in the table: it may be scrolled at any moment. */
const IN_USE = 'group-hover/table:sticky group-focus-within/table:sticky';

/**
 * Whatever sticks to an edge is a layer of its own, and a desk full of tables has hundreds. So it sticks only where
 * that makes a difference, or will as soon as the table is scrolled.
 */
export const STICKY = {
  top: `${IN_USE} [@container_scroll-state(scrollable:top)]:sticky`,
  bottom: `${IN_USE} [@container_scroll-state(scrollable:bottom)]:sticky`,
  start: `${IN_USE} [@container_scroll-state(scrollable:left)]:sticky`,
  end: `${IN_USE} [@container_scroll-state(scrollable:right)]:sticky`,
  /** The actions of a row, which show with it. */
  overlay:
    'group-hover/row:sticky group-focus-visible/row:sticky group-has-focus-visible/row:sticky ' +
    'has-data-[state=open]:sticky group-[[tabindex="0"]]/row:sticky',
} as const;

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

function pinnedHeaders(table: HTMLTableElement, side: 'left' | 'right') {
  const headers = table.querySelectorAll(`thead th[data-pinned="${side === 'left' ? 'start' : 'end'}"]`);
  return Array.from(headers, (cell, position) => ({ cell, variable: offsetOf(side, position) }));
}

/**
 * Measures the header cells of pinned columns and gives the table their distances from the edges as style
 * variables. So no row is drawn again when a column changes its width. What sticks to the edges also covers
 * what scrolls: the container is told of it, and brings what gets the focus out from under there.
 */
export function useStickyEdges(
  container: RefObject<HTMLElement | null>,
  table: RefObject<HTMLTableElement | null>,
  columns: readonly unknown[],
  { header, footer }: { header: boolean; footer: boolean },
) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: other columns have other header cells
  useLayoutEffect(() => {
    const element = table.current;
    if (!element) return;
    /** From the edge inwards. */
    const pinned = { left: pinnedHeaders(element, 'left'), right: pinnedHeaders(element, 'right').reverse() };
    const widths = new Map<Element, number>();

    /** Returns the room that they take together. */
    const placePinned = (side: 'left' | 'right'): number => {
      let offset = 0;
      for (const { cell, variable } of pinned[side]) {
        element.style.setProperty(variable, `${offset}px`);
        offset += widths.get(cell) ?? 0;
      }
      return offset;
    };
    const observer = new ResizeObserver((entries) => {
      for (const { target, borderBoxSize } of entries) widths.set(target, borderBoxSize[0]?.inlineSize ?? 0);
      const covered = [
        header ? element.tHead?.offsetHeight : 0,
        placePinned('right'),
        footer ? element.tFoot?.offsetHeight : 0,
        placePinned('left'),
      ];
      container.current?.style.setProperty(
        'scroll-padding',
        covered.map((size) => `${size ?? 0}px`).join(' '),
      );
    });
    for (const part of [element.tHead, element.tFoot]) if (part) observer.observe(part);
    for (const { cell } of [...pinned.left, ...pinned.right]) observer.observe(cell);
    return () => observer.disconnect();
  }, [container, table, columns, header, footer]);
}
