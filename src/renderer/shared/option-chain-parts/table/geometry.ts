import type { OptionType } from '../model/chain-model';

/** In pixels of the page. */
export const OPTION_CHAIN_ROW_HEIGHT = 32;
export const OPTION_CHAIN_COLUMN_WIDTH = 64;
export const OPTION_CHAIN_COLUMN_GAP = 4;
export const OPTION_CHAIN_STRIKE_WIDTH = 72;
/** From the start of a column to the next. */
export const CELL_STEP = OPTION_CHAIN_COLUMN_WIDTH + OPTION_CHAIN_COLUMN_GAP;

export const getOptionChainContentWidth = (columnCount: number): number =>
  columnCount > 0 ? columnCount * CELL_STEP - OPTION_CHAIN_COLUMN_GAP : 0;

export const getOptionChainTableWidth = (sideViewportWidth: number): number =>
  2 * sideViewportWidth + OPTION_CHAIN_STRIKE_WIDTH;

/** What of the table the canvas covers. */
export interface ChainViewport {
  /** How far the outer columns of both sides have been moved in. */
  readonly offsetX: number;
  /** Where in the table the canvas begins. */
  readonly scrollTop: number;
  readonly sideViewportWidth: number;
  readonly viewportHeight: number;
}

/** Where the first column of a side begins on the canvas: the columns next to the strike touch it at offset 0. */
export function contentStart(
  optionType: OptionType,
  columnCount: number,
  { offsetX, sideViewportWidth }: Pick<ChainViewport, 'offsetX' | 'sideViewportWidth'>,
): number {
  return optionType === 'C'
    ? sideViewportWidth - getOptionChainContentWidth(columnCount) + offsetX
    : sideViewportWidth + OPTION_CHAIN_STRIKE_WIDTH - offsetX;
}

/** Where the user stands in the table. */
export interface TableView {
  readonly firstRow: number;
  readonly scroller: Element | null;
}

export type OptionHit = {
  readonly kind: 'option';
  readonly optionType: OptionType;
  /** Of the side's own list; none in the gap between two columns. */
  readonly columnIndex: number | null;
  readonly rowIndex: number;
};
export type ChainHit = OptionHit | { readonly kind: 'strike'; readonly rowIndex: number };

export function columnIndexAt(contentX: number, columnCount: number): number | null {
  if (contentX < 0) return null;
  const index = Math.floor(contentX / CELL_STEP);
  return index < columnCount && contentX - index * CELL_STEP < OPTION_CHAIN_COLUMN_WIDTH ? index : null;
}

/** No part of a figure is shown, or takes a click: it could be read as another price. */
export const isWholeColumn = (x: number, left: number, width: number): boolean =>
  x > left - 1 && x + OPTION_CHAIN_COLUMN_WIDTH < left + width + 1;

/** Of a strip of columns, seen from `start` on: where its whole columns begin and end. */
export function wholeColumns(start: number, width: number): { first: number; end: number } {
  const last = Math.floor((start + width + 1 - OPTION_CHAIN_COLUMN_WIDTH) / CELL_STEP);
  return {
    first: Math.ceil((start - 1) / CELL_STEP) * CELL_STEP,
    end: last * CELL_STEP + OPTION_CHAIN_COLUMN_WIDTH,
  };
}

/** What lies at a point of the canvas. */
export function getCanvasOptionChainHit({
  columnCount,
  x,
  y,
  ...viewport
}: Omit<ChainViewport, 'viewportHeight'> & { columnCount: number; x: number; y: number }): ChainHit | null {
  if (x < 0 || y < 0) return null;
  const { scrollTop, sideViewportWidth } = viewport;
  const rowIndex = Math.floor((scrollTop + y) / OPTION_CHAIN_ROW_HEIGHT);
  const isCall = x < sideViewportWidth;
  if (!isCall && x < sideViewportWidth + OPTION_CHAIN_STRIKE_WIDTH) return { kind: 'strike', rowIndex };
  const optionType = isCall ? 'C' : 'P';
  const start = contentStart(optionType, columnCount, viewport);
  const index = columnIndexAt(x - start, columnCount);
  const left = isCall ? 0 : sideViewportWidth + OPTION_CHAIN_STRIKE_WIDTH;
  const isWhole = index !== null && isWholeColumn(start + index * CELL_STEP, left, sideViewportWidth);
  return { kind: 'option', optionType, columnIndex: isWhole ? index : null, rowIndex };
}

export function sameHit(one: ChainHit | null, other: ChainHit | null): boolean {
  if (one === other) return true;
  if (!one || !other || one.rowIndex !== other.rowIndex) return false;
  if (one.kind === 'strike' || other.kind === 'strike') return one.kind === other.kind;
  return one.optionType === other.optionType && one.columnIndex === other.columnIndex;
}
