import { useLayoutEffect, useMemo, useRef } from 'react';
import { usePointerOnRowButton } from './stray-input';

/** Some rows hold others. */
const rowsIn = <Item extends object>(row: Item): readonly Item[] | undefined =>
  'subRows' in row ? (row.subRows as readonly Item[] | undefined) : undefined;

type IdOf<Item> = (row: Item) => string;

const idsOf = <Item extends object>(rows: readonly Item[], idOf: IdOf<Item>): readonly string[] =>
  rows.flatMap((row) => [idOf(row), ...idsOf(rowsIn(row) ?? [], idOf)]);

/** The rows in an earlier order; new ones stand behind the row that they follow now. */
export function inOrderOf<Item extends object>(
  ids: readonly string[],
  rows: readonly Item[],
  idOf: IdOf<Item>,
): readonly Item[] {
  const places = new Map(ids.map((id, place) => [id, place]));
  const placeOf = (row: Item) => places.get(idOf(row));
  const steady = rows
    .filter((row) => placeOf(row) !== undefined)
    .sort((a, b) => (placeOf(a) ?? 0) - (placeOf(b) ?? 0));
  for (const [index, row] of rows.entries()) {
    const before = rows[index - 1];
    if (placeOf(row) === undefined) steady.splice(before ? steady.indexOf(before) + 1 : 0, 0, row);
  }
  return steady.map((row) => {
    const subRows = rowsIn(row);
    return subRows ? { ...row, subRows: inOrderOf(ids, subRows, idOf) } : row;
  });
}

/** A list that is sorted by live values: its rows stay where they are while the pointer is on a row's buttons. */
export function useSteadyOrder<Item extends object>(
  rows: readonly Item[],
  idOf: IdOf<Item>,
): readonly Item[] {
  const isHeld = usePointerOnRowButton();
  const order = useRef<readonly string[]>([]);
  useLayoutEffect(() => {
    if (!isHeld) order.current = idsOf(rows, idOf);
  }, [isHeld, rows, idOf]);
  return useMemo(() => (isHeld ? inOrderOf(order.current, rows, idOf) : rows), [isHeld, rows, idOf]);
}
