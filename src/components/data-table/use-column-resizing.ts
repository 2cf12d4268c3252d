import type { RowData } from '@tanstack/react-table';
import { type RefObject, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import {
  applySplitResize,
  type ColumnSizing,
  clampColumnSize,
  EMPTY_COLUMN_SIZING,
  fitColumnSizingToWidth,
  fitWholeColumns,
  isSameSizing,
  type SplitResizeDrag,
  scaleToBaseSizing,
} from './column-sizing';
import type { TableModel } from './table-model';

/** The widths that the user chose, and the widths on the screen, which fill the container. */
export function useColumnWidths(
  columnSizing: ColumnSizing | undefined,
  onColumnSizingChange?: (sizing: Record<string, number>) => void,
) {
  const [own, setOwn] = useState(EMPTY_COLUMN_SIZING);
  const base = columnSizing ?? own;
  const [shown, setShown] = useState(base);
  const setBase = (sizing: ColumnSizing) => {
    setOwn(sizing);
    onColumnSizingChange?.({ ...sizing });
  };
  return { base, setBase, shown, setShown };
}

type Resize = {
  columnId: string;
  startSize: number;
  before: ColumnSizing;
  now: ColumnSizing;
  split: { current: SplitResizeDrag | undefined };
};

export type ColumnResizing = {
  begin: (columnId: string) => void;
  /** The way in pixels since the beginning. */
  move: (distance: number) => void;
  end: () => void;
  reset: (columnId: string) => void;
};

export function useColumnResizing<T extends RowData>(
  table: TableModel<T>,
  { base, setBase, shown, setShown }: ReturnType<typeof useColumnWidths>,
  container: RefObject<HTMLElement | null>,
): ColumnResizing {
  const fitted = useRef(false);
  const resize = useRef<Resize>(undefined);

  const fillContainer = useEffectEvent(() => {
    if (!container.current || resize.current) return;
    const { clientWidth, style } = container.current;
    const fit = fitColumnSizingToWidth(table, clientWidth, shown, base);
    fitted.current = fit.fitMode;
    const whole = fit.fitMode ? undefined : fitWholeColumns(table, clientWidth, base);
    style.setProperty('--cell-inset', whole?.isTight ? '0.25rem' : '0.5rem');
    const sizing = whole ? whole.sizing : fit.sizing;
    if (sizing && !isSameSizing(sizing, shown)) setShown(sizing);
  });
  const columns = table.getVisibleLeafColumns();
  // biome-ignore lint/correctness/useExhaustiveDependencies: other columns or other chosen widths fill it differently
  useLayoutEffect(() => fillContainer(), [columns, base]);
  useLayoutEffect(() => {
    if (!container.current) return;
    const observer = new ResizeObserver(() => fillContainer());
    observer.observe(container.current);
    return () => observer.disconnect();
  }, [container]);

  return {
    begin(columnId) {
      const column = table.getColumn(columnId);
      if (!column) return;
      resize.current = {
        columnId,
        startSize: column.getSize(),
        before: shown,
        now: shown,
        split: { current: undefined },
      };
    },
    move(distance) {
      const column = resize.current && table.getColumn(resize.current.columnId);
      if (!resize.current || !column) return;
      const { columnId, startSize, before, split } = resize.current;
      const proposed = { ...before, [columnId]: clampColumnSize(column, startSize + distance) };
      const info = { isResizingColumn: columnId, columnSizingStart: [[columnId, startSize]] as const };
      resize.current.now = fitted.current ? applySplitResize(table, info, before, proposed, split) : proposed;
      setShown(resize.current.now);
    },
    end() {
      const { before, now, columnId = '' } = resize.current ?? {};
      resize.current = undefined;
      if (!now || now === before) return;
      // In a table that is too wide only this width was chosen; the others follow from the container.
      const chosen = { ...base, [columnId]: now[columnId] ?? 0 };
      setBase(fitted.current ? scaleToBaseSizing(table, now, base) : chosen);
    },
    reset(columnId) {
      const { [columnId]: _width, ...others } = base;
      setBase(others);
    },
  };
}
