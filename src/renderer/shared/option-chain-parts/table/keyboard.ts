import { type ChainTable, columnsOf, indexOfStrike, optionRowAt } from './chain-table';
import type { ChainHit } from './geometry';

type Rows = Pick<ChainTable, 'rows'>;

/** Where the keys begin: next to the strike, on the first row in view. */
export function firstCell(table: ChainTable, firstRow: number): ChainHit | null {
  const offset = table.rows.slice(firstRow).findIndex(({ kind }) => kind === 'option');
  if (offset < 0) return null;
  const columnIndex = table.callColumns.length - 1;
  return { kind: 'option', optionType: 'C', columnIndex, rowIndex: firstRow + offset };
}

/** The same place on the next row with options; at the last one it stays. */
export function moveVertically(table: Rows, hit: ChainHit, step: 1 | -1): ChainHit {
  let rowIndex = hit.rowIndex + step;
  while (table.rows[rowIndex] && !optionRowAt(table, rowIndex)) rowIndex += step;
  return table.rows[rowIndex] ? { ...hit, rowIndex } : hit;
}

/** As the eye sees it: calls, strike, puts. */
export function moveHorizontally(hit: ChainHit, step: 1 | -1, columnCount: number): ChainHit {
  const { rowIndex } = hit;
  const last = columnCount - 1;
  if (hit.kind === 'strike') {
    return step < 0
      ? { kind: 'option', optionType: 'C', columnIndex: last, rowIndex }
      : { kind: 'option', optionType: 'P', columnIndex: 0, rowIndex };
  }
  const isCall = hit.optionType === 'C';
  const index = hit.columnIndex ?? (isCall ? last : 0);
  const isNextToStrike = isCall ? index === last && step > 0 : index === 0 && step < 0;
  if (isNextToStrike) return { kind: 'strike', rowIndex };
  return { ...hit, columnIndex: Math.max(0, Math.min(last, index + step)) };
}

/**
 * The same cell of a table whose rows have moved. The underlying stands among the strikes, at its price: were the keys
 * to stay where they are, the next Enter would pick the neighbour's price. Null when the cell is gone.
 */
export function findAgain(hit: ChainHit, before: ChainTable, now: ChainTable): ChainHit | null {
  const keyIn = (table: ChainTable) =>
    hit.kind === 'option' ? columnsOf(table, hit.optionType)[hit.columnIndex ?? -1]?.key : undefined;
  const rowIndex = indexOfStrike(now.rows, optionRowAt(before, hit.rowIndex)?.strike);
  return rowIndex < 0 || keyIn(before) !== keyIn(now) ? null : { ...hit, rowIndex };
}
