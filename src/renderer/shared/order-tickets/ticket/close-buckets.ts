import type { Position } from '@/ctp-trading/records/position';
import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import { hasSplitClose } from '@/ctp-trading/vocabulary/split-close';

/** Lots that one offset closes. */
export interface CloseBucket {
  readonly offset: Offset;
  readonly volume: number;
}

type Held = Pick<Position, 'exchangeId' | 'position' | 'todayPosition' | 'ydPosition'>;

/** Today's lots come first where they are closed apart. */
export function resolveClosePositionBuckets(row: Held): CloseBucket[] {
  const buckets: CloseBucket[] = hasSplitClose(row.exchangeId)
    ? [
        { offset: 'CLOSETODAY', volume: row.todayPosition },
        { offset: 'CLOSEYESTERDAY', volume: row.ydPosition },
      ]
    : [{ offset: 'CLOSE', volume: row.position }];
  return buckets.filter(({ volume }) => volume > 0);
}

export function takeCloseBuckets(buckets: readonly CloseBucket[], target: number): CloseBucket[] {
  let left = target;
  return buckets.flatMap(({ offset, volume }) => {
    const taken = Math.min(volume, left);
    left -= taken;
    return taken > 0 ? [{ offset, volume: taken }] : [];
  });
}
