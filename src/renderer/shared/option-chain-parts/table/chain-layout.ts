/*
 * Works out which rows and columns of one side fall on the canvas, and where, without drawing
 * them. The resulting ChainSide serves the painting and also gives insideSide its clip;
 * pickedPrices supplies the test for prices chosen as legs. Nothing is kept between calls.
 */
import type { OptionChainColumn } from '@/shared-core/quotes/option-chain-columns';
import type {
  OptionChainModel,
  OptionChainQuote,
  OptionChainStaticRow,
  OptionType,
} from '../model/chain-model';
import { buildOptionLegSelectionKey } from '../model/chain-rows';
import { type ChainTable, codeOf, columnsOf, optionRowAt } from './chain-table';
import {
  CELL_STEP,
  type ChainViewport,
  contentStart,
  isWholeColumn,
  OPTION_CHAIN_ROW_HEIGHT,
  OPTION_CHAIN_STRIKE_WIDTH,
} from './geometry';

/** One side of a row on the canvas. */
export interface SideRow {
  readonly index: number;
  /** The top of the row. */
  readonly y: number;
  readonly row: OptionChainStaticRow;
  readonly code: string;
  readonly quote: OptionChainQuote | undefined;
}

export interface SideColumn {
  readonly column: OptionChainColumn;
  readonly index: number;
  /** Where it begins. */
  readonly x: number;
}

/** The calls or the puts as far as they are on the canvas. */
export interface ChainSide {
  readonly optionType: OptionType;
  readonly left: number;
  readonly width: number;
  readonly columns: readonly SideColumn[];
  readonly rows: readonly SideRow[];
}

export function layOutSide(
  table: ChainTable,
  model: OptionChainModel | null,
  viewport: ChainViewport,
  optionType: OptionType,
): ChainSide {
  const { sideViewportWidth: width, scrollTop, viewportHeight } = viewport;
  const left = optionType === 'C' ? 0 : width + OPTION_CHAIN_STRIKE_WIDTH;
  const columns = columnsOf(table, optionType);
  const start = contentStart(optionType, columns.length, viewport);
  const rows: SideRow[] = [];
  // With scrollTop 40 and a height of 100, rows 1 to 4 are laid out: 40 / 32 rounds down to 1, and
  // 140 / 32 rounds up to 5, which is left out. Row 1 then begins at 32 - 40 = -8, partly above
  // the canvas.
  const end = Math.min(table.rows.length, Math.ceil((scrollTop + viewportHeight) / OPTION_CHAIN_ROW_HEIGHT));
  for (let index = Math.floor(scrollTop / OPTION_CHAIN_ROW_HEIGHT); index < end; index++) {
    const row = optionRowAt(table, index);
    // The underlying's row is skipped but keeps its place, since y comes from the index in the
    // whole table.
    if (!row) continue;
    const code = codeOf(row, optionType);
    const y = index * OPTION_CHAIN_ROW_HEIGHT - scrollTop;
    rows.push({ index, y, row, code, quote: model?.quotesByCode.get(code) });
  }
  // Columns get their index before the cut ones are filtered out, so it still points into the
  // side's full list, as the index of a hit does.
  return {
    optionType,
    left,
    width,
    rows,
    columns: columns
      .map((column, index) => ({ column, index, x: start + index * CELL_STEP }))
      .filter(({ x }) => isWholeColumn(x, left, width)),
  };
}

/** Tells which prices of a side are picked as legs. */
export function pickedPrices(
  { selectedLegKeySet, activeExpiration: expiration, productUnd }: ChainTable,
  optionType: OptionType,
): (row: OptionChainStaticRow, key: 'bid' | 'ask') => boolean {
  // Spares building a key for every price when nothing is picked.
  if (selectedLegKeySet.size === 0) return () => false;
  return ({ strike }, key) => {
    // A leg at the ask is bought and one at the bid is sold, so both prices of one strike can be
    // picked separately.
    const orderSide = key === 'ask' ? 'buy' : 'sell';
    const leg = { strike, optionType, orderSide, expiration, productUnd } as const;
    return selectedLegKeySet.has(buildOptionLegSelectionKey(leg));
  };
}

/** Keeps what is drawn within a side. */
export function insideSide(
  context: CanvasRenderingContext2D,
  { left, width }: ChainSide,
  height: number,
  draw: () => void,
): void {
  // A clip can only be narrowed, so restoring the saved state is what frees the canvas for the
  // other side.
  context.save();
  context.beginPath();
  context.rect(left, 0, width, height);
  context.clip();
  draw();
  context.restore();
}
