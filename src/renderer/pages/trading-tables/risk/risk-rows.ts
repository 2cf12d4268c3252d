import type { Position } from '@/ctp-trading/records/position';
import type { PositionRiskContext, PositionRiskEntry } from './risk-context';

/** A position as the table lists it. What moves with the market is not in it: its cells read that themselves. */
export interface PositionRiskRow extends Position {
  readonly kind: 'position';
  readonly context: PositionRiskContext;
}

/** All positions on one underlying. */
export interface PositionRiskGroupRow {
  readonly kind: 'group';
  readonly underlyingId: string;
  readonly underlyingLabel: string;
  readonly position: number;
  readonly subRows: readonly PositionRiskRow[];
}

export type RiskTableRow = PositionRiskRow | PositionRiskGroupRow;

export const buildPositionRiskRows = (entries: readonly PositionRiskEntry[]): PositionRiskRow[] =>
  entries.map(({ position, context }) => ({ ...position, kind: 'position', context }));

/** In the order in which the underlyings come first. */
export function buildPositionRiskGroupRows(rows: readonly PositionRiskRow[]): PositionRiskGroupRow[] {
  const groups = new Map<string, PositionRiskRow[]>();
  for (const row of rows) {
    const group = groups.get(row.context.underlyingId);
    if (group) group.push(row);
    else groups.set(row.context.underlyingId, [row]);
  }
  return [...groups].map(([underlyingId, subRows]) => ({
    kind: 'group',
    underlyingId,
    underlyingLabel: subRows[0]?.context.underlyingLabel ?? underlyingId,
    position: subRows.reduce((sum, { position }) => sum + position, 0),
    subRows,
  }));
}

export const riskPositionsIn = (row: RiskTableRow): readonly PositionRiskRow[] =>
  row.kind === 'group' ? row.subRows : [row];

export const getRiskRowId = (row: RiskTableRow): string =>
  row.kind === 'group'
    ? `underlying-${row.underlyingId}`
    : [row.instrumentId, row.posDirection, row.hedgeFlag].join('-');
