import type { Position, Positions } from '@/ctp-trading/records/position';

/** rb2610 before rb2701, whatever the letters' case. */
const byName = new Intl.Collator('en', { numeric: true });

/** By contract, its long side first. */
export function sortedPositions(positions: Positions): Position[] {
  return Object.values(positions).sort(
    (left, right) =>
      byName.compare(left.instrumentId, right.instrumentId) ||
      byName.compare(left.posDirection, right.posDirection) ||
      byName.compare(left.hedgeFlag, right.hedgeFlag),
  );
}
