import type { CSSProperties } from 'react';

/** Column id → width in pixels. */
export type ColumnSizing = Readonly<Record<string, number>>;

/** What sizing needs to know of a column of the table model. */
export type SizedColumn = {
  id: string;
  columnDef: { size?: number; minSize?: number; maxSize?: number; meta?: { tightSize?: number } };
  getCanResize: () => boolean;
  getSize: () => number;
};

export type SizedTable = {
  getVisibleLeafColumns: () => readonly SizedColumn[];
  getColumn: (id: string) => SizedColumn | undefined;
};

/** The column being resized, and the widths that columns had when that began. */
export type ResizeInfo = {
  isResizingColumn: string | false;
  columnSizingStart: readonly (readonly [id: string, width: number])[];
};

export type SplitResizeDrag = {
  columnId: string;
  neighborId: string;
  startSize: number;
  neighborStartSize: number;
};

export const DEFAULT_COLUMN_SIZE = 150;
const DEFAULT_MIN_SIZE = 20;

/** One record for all callers that pass none, so that its identity never changes between renders. */
export const EMPTY_COLUMN_SIZING: ColumnSizing = Object.freeze({});

export function roundSize(width: number): number {
  return Math.round(width * 100) / 100;
}

export function clampColumnSize({ columnDef }: Pick<SizedColumn, 'columnDef'>, width: number): number {
  const { minSize = DEFAULT_MIN_SIZE, maxSize = Number.MAX_SAFE_INTEGER } = columnDef;
  return Math.min(Math.max(width, minSize), maxSize);
}

const sum = (widths: readonly number[]) => widths.reduce((total, width) => total + width, 0);

const resizableColumns = (table: SizedTable) =>
  table.getVisibleLeafColumns().filter((column) => column.getCanResize());

export function isSameSizing(a: ColumnSizing, b: ColumnSizing): boolean {
  const ids = Object.keys(a);
  return ids.length === Object.keys(b).length && ids.every((id) => a[id] === b[id]);
}

const baseWidth = (column: SizedColumn, base: ColumnSizing) =>
  clampColumnSize(column, base[column.id] ?? column.columnDef.size ?? DEFAULT_COLUMN_SIZE);

/**
 * Widens the resizable columns in proportion until they fill the container. They never get narrower than the
 * widths in `baseSizing`: a container too small for those scrolls sideways. `sizing` is left out when nothing
 * changes.
 */
export function fitColumnSizingToWidth(
  table: SizedTable,
  containerWidth: number,
  current: ColumnSizing,
  baseSizing: ColumnSizing = current,
): { fitMode: boolean; sizing?: ColumnSizing } {
  const resizable = resizableColumns(table);
  const fixed = table.getVisibleLeafColumns().filter((column) => !column.getCanResize());
  const total = sum(resizable.map((column) => baseWidth(column, baseSizing)));
  if (total <= 0) return { fitMode: false };

  const available = containerWidth - sum(fixed.map((column) => column.getSize()));
  const fitMode = available >= total - 0.5;
  const sizing: Record<string, number> = { ...baseSizing };
  if (available >= total + 0.5) {
    for (const column of resizable) {
      const wide = (baseWidth(column, baseSizing) * available) / total;
      sizing[column.id] = roundSize(clampColumnSize(column, wide));
    }
  }
  return isSameSizing(sizing, current) ? { fitMode } : { fitMode, sizing };
}

/** What a cell gives up of its width when the columns stand closer together; its content keeps its room. */
const TIGHT_GAIN = 8;

/**
 * The widths in a container that is too narrow for all columns: as many of the first ones as it holds whole fill it,
 * the others follow beyond its edge. Columns stand closer together where that brings one more into view; those that
 * the user has given a width keep at least that.
 */
export function fitWholeColumns(
  table: SizedTable,
  containerWidth: number,
  baseSizing: ColumnSizing,
): { isTight: boolean; sizing: Record<string, number> } {
  const fixed = table.getVisibleLeafColumns().filter((column) => !column.getCanResize());
  const available = containerWidth - sum(fixed.map((column) => column.getSize()));
  const columns = resizableColumns(table).map((column) => {
    const width = baseWidth(column, baseSizing);
    if (column.id in baseSizing) return { column, width, tight: width };
    const { tightSize = width - TIGHT_GAIN } = column.columnDef.meta ?? {};
    return { column, width, tight: clampColumnSize(column, tightSize) };
  });
  const [first, second] = columns;
  // Names alone tell nothing: they may become narrower still to have a figure beside them.
  if (first?.column.columnDef.meta?.tightSize && second && !(first.column.id in baseSizing)) {
    first.tight = Math.min(first.tight, clampColumnSize(first.column, available - second.tight));
  }
  const countWhole = (widths: readonly number[]) => {
    let end = 0;
    const cut = widths.findIndex((width) => {
      end += width;
      return end > available + 0.5;
    });
    return cut < 0 ? widths.length : cut;
  };
  const whole = countWhole(columns.map(({ width }) => width));
  const tightWhole = countWhole(columns.map(({ tight }) => tight));
  const isTight = tightWhole > whole;

  const shown = columns.slice(0, isTight ? tightWhole : whole).map(({ column, width, tight }) => ({
    column,
    width: isTight ? tight : width,
    wish: width - TIGHT_GAIN,
  }));
  // What gave way gets its room back first, beginning with whoever misses least; the rest widens all of them.
  let spare = available - sum(shown.map(({ width }) => width));
  const sizing: Record<string, number> = { ...baseSizing };
  for (const { column, width, wish } of shown.toSorted((a, b) => a.wish - a.width - (b.wish - b.width))) {
    const back = Math.min(Math.max(wish - width, 0), spare);
    spare -= back;
    sizing[column.id] = width + back;
  }
  const growth = 1 + spare / (available - spare);
  for (const { column } of shown) sizing[column.id] = Math.floor(sizing[column.id]! * growth * 100) / 100;
  return { isTight, sizing };
}

function beginSplitResize(
  table: SizedTable,
  column: SizedColumn,
  info: ResizeInfo,
  sizing: ColumnSizing,
): SplitResizeDrag | undefined {
  const resizable = resizableColumns(table);
  const position = resizable.findIndex(({ id }) => id === column.id);
  const neighbor = resizable[position + 1] ?? resizable[position - 1];
  if (!neighbor) return undefined;
  const start = info.columnSizingStart.find(([id]) => id === column.id);
  return {
    columnId: column.id,
    neighborId: neighbor.id,
    startSize: start?.[1] ?? column.getSize(),
    neighborStartSize: sizing[neighbor.id] ?? neighbor.getSize(),
  };
}

/**
 * Turns the proposed widths of a resize into a trade between the column and its neighbour, so that a table that
 * fills its container goes on filling it. `dragRef` holds the record of one drag.
 */
export function applySplitResize(
  table: SizedTable,
  info: ResizeInfo,
  prev: ColumnSizing,
  next: ColumnSizing,
  dragRef: { current: SplitResizeDrag | undefined },
): ColumnSizing {
  const column = info.isResizingColumn ? table.getColumn(info.isResizingColumn) : undefined;
  if (!column) return next;
  if (dragRef.current?.columnId !== column.id) {
    dragRef.current = beginSplitResize(table, column, info, prev);
  }
  const drag = dragRef.current;
  const neighbor = drag && table.getColumn(drag.neighborId);
  if (!neighbor) return next;

  const requested = clampColumnSize(column, next[column.id] ?? drag.startSize);
  const left = clampColumnSize(neighbor, drag.neighborStartSize - (requested - drag.startSize));
  const taken = drag.neighborStartSize - left;
  return { ...next, [column.id]: roundSize(drag.startSize + taken), [neighbor.id]: roundSize(left) };
}

/**
 * The widths to keep after columns of a fitted table were resized: the proportions on the screen, scaled back
 * to the room that the columns needed before. Kept as they are on the screen, they would make the table scroll
 * as soon as its panel gets narrower.
 */
export function scaleToBaseSizing(table: SizedTable, shown: ColumnSizing, base: ColumnSizing): ColumnSizing {
  const columns = resizableColumns(table).map((column) => ({
    column,
    width: shown[column.id] ?? column.getSize(),
  }));
  const needed = sum(columns.map(({ column }) => baseWidth(column, base)));
  // No column may fall below its least width, or fitting would not bring the proportions back.
  const scale = Math.max(
    needed / sum(columns.map(({ width }) => width)),
    ...columns.map(({ column, width }) => (column.columnDef.minSize ?? DEFAULT_MIN_SIZE) / width),
  );
  const scaled = columns.map(({ column, width }) => [column.id, roundSize(width * Math.min(scale, 1))]);
  return { ...base, ...Object.fromEntries(scaled) };
}

/** The width of a column's cells; a column without any size takes that of its content. */
export function getDataTableColumnWidthStyle(
  column: Pick<SizedColumn, 'columnDef' | 'getSize'>,
  enableColumnResizing: boolean,
): Pick<CSSProperties, 'width' | 'minWidth' | 'maxWidth'> {
  const { size, minSize, maxSize } = column.columnDef;
  if (!enableColumnResizing) {
    return {
      ...(size !== undefined && { width: size }),
      ...(minSize !== undefined && { minWidth: minSize }),
      ...(maxSize !== undefined && { maxWidth: maxSize }),
    };
  }
  const width = column.getSize();
  return { width, minWidth: minSize ?? width };
}
