import type { StrategySessionOutput } from '@/strategy-core/session/session-types';

type Points = StrategySessionOutput['timelinePoints'];

/** The place in a new timeline of the moment that was chosen in the old one. "Now" stays now. */
export function followMoment(index: number, before: Points | undefined, after: Points | undefined): number {
  const chosen = before?.[index];
  if (!chosen || !after || after === before || index === 0) return index;
  const distances = after.map(({ timestamp }) => Math.abs(timestamp - chosen.timestamp));
  return Math.max(0, distances.indexOf(Math.min(...distances)));
}
