import type { RowData } from '@tanstack/react-table';
import {
  type FocusEvent,
  type KeyboardEvent,
  type RefObject,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { isComposing } from '@/ui/composition';
import type { DataTableRecordRow } from './table-model';

type RowKeyboardOptions<T extends RowData> = {
  rows: readonly DataTableRecordRow<T>[];
  enabled: boolean;
  /** With what the rows scroll. */
  container: RefObject<HTMLElement | null>;
  /** Brings a row onto the screen that is not drawn at the moment. */
  scrollTo?: (index: number) => void;
  onRowReorder?: (sourceIndex: number, destIndex: number) => void;
};

const indexOf = (element: HTMLElement) => Number(element.dataset.index);

const findRow = (body: HTMLElement, index: number) =>
  body.querySelector<HTMLElement>(`tr[data-index="${index}"]`);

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
  container,
  scrollTo,
  onRowReorder,
}: RowKeyboardOptions<T>) {
  const [focusedId, setFocusedId] = useState<string>();
  /** What has the focus in the table, and in which row. */
  const focused = useRef<{ body: HTMLElement; element: Element; index: number }>(undefined);
  const awaited = useRef<{ body: HTMLElement; index: number }>(undefined);

  const focusAwaited = () => {
    if (!awaited.current) return;
    const { body, index } = awaited.current;
    const row = findRow(body, index);
    if (!row) return;
    awaited.current = undefined;
    row.focus({ preventScroll: true });
    row.scrollIntoView({ block: 'nearest', inline: 'nearest' });
  };
  useLayoutEffect(focusAwaited);

  /** While its row is out of view the body holds the focus; when the row is gone, the next one takes it. */
  useLayoutEffect(() => {
    if (!enabled || !focused.current) return;
    const { body, element } = focused.current;
    const row = element.isConnected && element.closest<HTMLElement>('tr[data-index]');
    if (row) focused.current.index = indexOf(row);
    const isLost = !element.isConnected && document.activeElement === document.body;
    if (!isLost && document.activeElement !== body) return;
    const place = rows.findIndex(({ id }) => id === focusedId);
    const next = findRow(body, place < 0 ? Math.min(focused.current.index, rows.length - 1) : place);
    if (next || isLost) (next ?? body).focus({ preventScroll: true });
  });

  const goTo = (body: HTMLElement, index: number) => {
    awaited.current = { body, index: Math.min(Math.max(index, 0), rows.length - 1) };
    focusAwaited();
    if (awaited.current) scrollTo?.(awaited.current.index);
  };

  const onKeyDown = (event: KeyboardEvent<HTMLElement>) => {
    const body = event.currentTarget;
    const element = event.target as HTMLElement;
    const index = element === body ? rows.findIndex(({ id }) => id === focusedId) : indexOf(element);
    const row = rows[index];
    // Keys pressed in a field or on a button of a cell belong to that.
    if (!enabled || !row || event.altKey || isComposing(event)) return;
    const rowHeight = body.querySelector<HTMLElement>('tr[data-index]')?.offsetHeight || 1;
    // The header and a row at either end stay in view.
    const page = Math.max(Math.floor((container.current?.clientHeight ?? 0) / rowHeight) - 2, 1);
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
      const click = new MouseEvent('click', { bubbles: true, shiftKey, ctrlKey, metaKey });
      // Nobody presses what he can't see.
      if (element !== body) element.dispatchEvent(click);
    } else {
      return;
    }
    event.preventDefault();
  };

  return {
    onKeyDown,
    onFocus: (event: FocusEvent<HTMLElement>) => {
      const element = event.target.closest<HTMLElement>('tr[data-index]');
      const index = element ? indexOf(element) : (focused.current?.index ?? 0);
      focused.current = { body: event.currentTarget, element: event.target, index };
      const row = element && rows[index];
      if (row) setFocusedId(row.id);
    },
    onBlur: () => {
      focused.current = undefined;
    },
    /** Which of the drawn rows the Tab key reaches. */
    getTabStop: (drawn: readonly number[]) =>
      enabled ? (drawn.find((index) => rows[index]?.id === focusedId) ?? drawn[0]) : undefined,
  };
}
