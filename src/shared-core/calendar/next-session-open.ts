/*
 * Finds the nearest session start still ahead on the current date. Night and day ranges are
 * searched separately, then the earlier hit wins; two nulls in the result stand for no hit.
 */
import { instantOf, type Moment, type TimeInput } from '../clock';
import { getSessionRangesByType, rangeTime } from './session-ranges';
import type { DisplayRange, SessionConfig } from './session-types';

export interface NextSessionOpen {
  nextOpen: number | null;
  type: 'night' | 'day' | null;
}

interface SessionStart {
  nextOpen: number;
  type: 'night' | 'day';
}

export function findEarliestFutureSessionStartInRanges(
  ranges: readonly DisplayRange[],
  type: 'night' | 'day',
  now: Moment,
): SessionStart | null {
  // Stops at the first start after now, so the ranges must come in ascending order. A session that
  // starts exactly now is passed over.
  for (const range of ranges) {
    const nextOpen = rangeTime(range.start);
    if (nextOpen > now.valueOf()) return { nextOpen, type };
  }
  return null;
}

export function pickEarlierStart(night: SessionStart | null, day: SessionStart | null): SessionStart | null {
  // With one side missing the other is the answer; with both missing, null goes on to the caller.
  if (!night || !day) return night ?? day;
  return night.nextOpen < day.nextOpen ? night : day;
}

/** The next session that opens on the current date; none after the last one and on weekends. */
export function getNextSessionOpenTime(
  config: SessionConfig,
  currentTime: TimeInput = Date.now(),
): NextSessionOpen {
  const now = instantOf(currentTime);
  const { nightRanges, dayRanges } = getSessionRangesByType(now, config);
  return (
    pickEarlierStart(
      findEarliestFutureSessionStartInRanges(nightRanges, 'night', now),
      findEarliestFutureSessionStartInRanges(dayRanges, 'day', now),
    ) ?? { nextOpen: null, type: null }
  );
}
