import { formatTime } from '@/shared-core/clock';
import type { TableColumn, TableRow } from '@/strategy-core/table/profit-table';
import { SHARE_CARD_WIDTH } from '../../../shared/market-parts/share/ShareCard';
import { PRICE_COLUMNS } from '../view/profit-surface';

const LABEL_COLUMNS_WIDTH = 104;
const MIN_DATE_COLUMN_WIDTH = 58;
const SHARE_TABLE_MAX_ROWS = 13;

/** So many places from the first to the last, as evenly as can be. */
const spreadPlaces = (length: number, count: number): number[] =>
  Array.from({ length: count }, (_, index) => Math.round((index * (length - 1)) / (count - 1)));

/** The price columns, and of the others as many as a card has room for. */
export function pickShareDateColumns(
  columns: readonly TableColumn[],
  width = SHARE_CARD_WIDTH,
): TableColumn[] {
  const dates = columns.slice(PRICE_COLUMNS);
  const room = Math.max(2, Math.floor((width - LABEL_COLUMNS_WIDTH) / MIN_DATE_COLUMN_WIDTH));
  if (dates.length <= room) return [...columns];
  const places = spreadPlaces(dates.length, room);
  return [...columns.slice(0, PRICE_COLUMNS), ...places.flatMap((place) => dates[place] ?? [])];
}

/** Each day by its date; the first moment, and any other of a day that was named before, by its time. */
export function relabelShareDateColumns(columns: readonly TableColumn[]): TableColumn[] {
  let named = '';
  return columns.map((column) => {
    const time = Number(column.key);
    if (!Number.isFinite(time)) return column;
    const day = formatTime(time, 'MM-DD');
    const label = named === '' || named === day ? formatTime(time, 'HH:mm') : day;
    named = day;
    return { ...column, label };
  });
}

/** The highest price, the lowest and the present one, and of the others as many as a card has room for. */
export function pickShareRows(rows: readonly TableRow[], max = SHARE_TABLE_MAX_ROWS): TableRow[] {
  if (rows.length <= max) return [...rows];
  const kept = new Set(rows.flatMap(({ showLine }, index) => (showLine ? [index] : [])));
  for (const place of spreadPlaces(rows.length, Math.max(2, max - kept.size))) kept.add(place);
  return rows.filter((_, index) => kept.has(index));
}
