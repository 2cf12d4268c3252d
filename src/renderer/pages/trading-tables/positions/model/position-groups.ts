import { getPositionRowId, type PositionRow } from './position-row';

const SUMMED = [
  'position',
  'todayPosition',
  'ydPosition',
  'useMargin',
  'positionProfit',
  'positionCost',
  'openCost',
  'openVolume',
] as const;

/** All positions of a product in one row. */
export interface PositionGroupRow
  extends Pick<PositionRow, (typeof SUMMED)[number] | 'underlyingId' | 'underlyingLabel'> {
  readonly kind: 'group';
  /** All exchanges that the positions are held on. */
  readonly exchangeId: string;
  readonly subRows: readonly PositionRow[];
}

export type PositionTableRow = PositionRow | PositionGroupRow;

/** A row for every product, in the order in which the products come first. */
export function buildPositionGroupRows(rows: readonly PositionRow[]): PositionGroupRow[] {
  const groups = new Map<string, PositionRow[]>();
  for (const row of rows) {
    const group = groups.get(row.underlyingId);
    if (group) group.push(row);
    else groups.set(row.underlyingId, [row]);
  }
  return [...groups].map(([underlyingId, subRows]) => {
    const sum = (field: (typeof SUMMED)[number]) => subRows.reduce((total, row) => total + row[field], 0);
    return {
      kind: 'group',
      underlyingId,
      underlyingLabel: subRows[0]?.underlyingLabel ?? underlyingId,
      exchangeId: [...new Set(subRows.map(({ exchangeId }) => exchangeId).filter(Boolean))].join('/'),
      ...(Object.fromEntries(SUMMED.map((field) => [field, sum(field)])) as Pick<
        PositionGroupRow,
        (typeof SUMMED)[number]
      >),
      subRows,
    };
  });
}

export const groupRowId = (underlyingId: string) => `group|${underlyingId}`;
export const getPositionTableRowId = (row: PositionTableRow) =>
  row.kind === 'group' ? groupRowId(row.underlyingId) : getPositionRowId(row);

export const positionsIn = (row: PositionTableRow): readonly PositionRow[] =>
  row.kind === 'group' ? row.subRows : [row];
