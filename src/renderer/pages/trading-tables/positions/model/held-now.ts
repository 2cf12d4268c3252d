import { type Position, type Positions, positionKey } from '@/ctp-trading/records/position';

type Held = Pick<
  Position,
  'instrumentId' | 'posDirection' | 'hedgeFlag' | 'position' | 'todayPosition' | 'ydPosition'
>;

/** The position with its present lots: some may be closed while the user is still asked about it. */
export function heldNow<Row extends Held>(row: Row, positions: Positions): Row {
  const now = positions[positionKey(row.instrumentId, row.posDirection, row.hedgeFlag)];
  const { position = 0, todayPosition = 0, ydPosition = 0 } = now ?? {};
  return { ...row, position, todayPosition, ydPosition };
}
