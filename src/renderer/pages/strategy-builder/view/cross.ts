// The cross under the pointer: its cells carry a mark, and the style sheet does the rest.

const MARK = 'data-cross';
/** The weekdays' row begins with one cell over both columns of prices. */
const PRICE_COLUMNS = 2;

export function clearCross(table: HTMLTableElement): void {
  for (const cell of table.querySelectorAll(`[${MARK}]`)) cell.removeAttribute(MARK);
}

/** On a cell of the body its row and column, on the head of a column that column alone. */
export function markCross(table: HTMLTableElement, cell: HTMLTableCellElement): void {
  const row = cell.parentElement as HTMLTableRowElement;
  const isBody = row.parentElement === table.tBodies[0];
  if (!isBody && cell.colSpan > 1) return;
  const isWeekday = row.rowIndex === 0;
  const column = isWeekday ? cell.cellIndex + PRICE_COLUMNS - 1 : cell.cellIndex;
  clearCross(table);
  const [weekdays, labels] = table.tHead?.rows ?? [];
  labels?.cells[column]?.setAttribute(MARK, 'strong');
  if (column >= PRICE_COLUMNS) weekdays?.cells[column - PRICE_COLUMNS + 1]?.setAttribute(MARK, 'strong');
  for (const { cells } of table.tBodies[0]?.rows ?? []) cells[column]?.setAttribute(MARK, 'light');
  if (!isBody) return;
  for (const other of row.cells)
    other.setAttribute(MARK, other.cellIndex < PRICE_COLUMNS ? 'strong' : 'light');
  cell.setAttribute(MARK, 'strong');
}
