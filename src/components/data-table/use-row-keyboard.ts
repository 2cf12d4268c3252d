import type { RowData } from '@tanstack/react-table';
import { type FocusEvent, type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react';
import { isComposing } from '@/ui/composition';
import type { DataTableRecordRow } from './table-model';

type RowKeyboardOptions<T extends RowData> = {
  rows: readonly DataTableRecordRow<T>[];
  enabled: boolean;
  /** Brings a row onto the screen that is not drawn at the moment. */
  scrollTo?: (index: number) => void;
  onRowReorder?: (sourceIndex: number, destIndex: number) => void;
};

const indexOf = (element: HTMLElement) => Number(element.dataset.index);

/**
 * Takes the controls of all rows but the focused one out of the way of a Tab key that is just being pressed.
 * Without it the way through a table would lead over a button or two in each of its rows.
 */
export function skipOtherRows(table: HTMLTableElement): void {
  if (!table.querySelector('tr[data-index][tabindex="0"]')) return;
  const others = table.querySelectorAll<HTMLElement>('tr[data-index]:not([tabindex="0"], :focus-within)');
  for (const row of others) row.inert = true;
  setTimeout(() => {
    for (const row of others) row.inert = false;
  });
}

/** Rows are one stop of the Tab key: arrows go from row to row, Enter clicks, Ctrl and arrows move a row. */
export function useRowKeyboard<T extends RowData>({
  rows,
  enabled,
  scrollTo,
  onRowReorder,
}: RowKeyboardOptions<T>) {
  const [focusedId, setFocusedId] = useState<string>();
  const awaited = useRef<{ body: HTMLElement; index: number }>(undefined);

  const focusAwaited = () => {
    if (!awaited.current) return;
    const { body, index } = awaited.current;
    const row = body.querySelector<HTMLElement>(`tr[data-index="${index}"]`);
    if (!row) return;
    awaited.current = undefined;
    row.focus({ preventScroll: true });
    row.scrollIntoView({ block: 'nearest', inline: 'nearest' });
  };
  useLayoutEffect(focusAwaited);

  const goTo = (body: HTMLElement, index: number) => {
    awaited.current = { body, index: Math.min(Math.max(index, 0), rows.length - 1) };
    focusAwaited();
    if (awaited.current) scrollTo?.(awaited.current.index);
  };

  const onKeyDown = (event: KeyboardEvent<HTMLElement>) => {
    const element = event.target as HTMLElement;
    const row = rows[indexOf(element)];
    // Keys pressed in a field or on a button of a cell belong to that.
    if (!enabled || !row || event.altKey || isComposing(event)) return;
    const index = indexOf(element);
    const body = event.currentTarget;
    const page =
      Math.floor(
        (body.closest('[data-slot="data-table-scroll"]')?.clientHeight ?? 0) / element.offsetHeight,
      ) - 2;
    const moves: Record<string, number> = {
      ArrowUp: index - 1,
      ArrowDown: index + 1,
      PageUp: index - page,
      PageDown: index + page,
      Home: 0,
      End: rows.length - 1,
    };
    const target = moves[event.key];

    if (target !== undefined) {
      if (!event.ctrlKey && !event.metaKey) goTo(body, target);
      else if (onRowReorder && rows[target]) onRowReorder(row.index, rows[target].index);
      else return;
    } else if (event.key === 'ArrowRight' && row.getCanExpand()) {
      row.toggleExpanded(true);
    } else if (event.key === 'ArrowLeft' && row.getCanExpand()) {
      row.toggleExpanded(false);
    } else if (event.key === ' ' || (event.key === 'Enter' && !event.shiftKey)) {
      const { shiftKey, ctrlKey, metaKey } = event;
      element.dispatchEvent(new MouseEvent('click', { bubbles: true, shiftKey, ctrlKey, metaKey }));
    } else {
      return;
    }
    event.preventDefault();
  };

  return {
    onKeyDown,
    onFocus: (event: FocusEvent<HTMLElement>) => {
      const element = event.target.closest<HTMLElement>('tr[data-index]');
      const row = element && rows[indexOf(element)];
      if (row) setFocusedId(row.id);
    },
    /** Which of the drawn rows the Tab key reaches. */
    getTabStop: (drawn: readonly number[]) =>
      enabled ? (drawn.find((index) => rows[index]?.id === focusedId) ?? drawn[0]) : undefined,
  };
}
