import { DAY_MS, MINUTE_MS } from '@/shared-core/clock';
import type { StrategySessionOutput } from '@/strategy-core/session/session-types';

type Points = StrategySessionOutput['timelinePoints'];

interface Choice {
  points: Points | undefined;
  index: number;
}

/** A timeline stays the same for a while: so does the one with the chosen moment in it. */
const withMoment = new WeakMap<Points, { timestamp: number; choice: Choice }>();

/**
 * The moment that was chosen in the old timeline, in the new one, which may have other dates: then it is put among
 * them. "Now" stays now, and a moment that has passed becomes it.
 */
export function followMoment(index: number, before: Points | undefined, after: Points | undefined): Choice {
  const chosen = before?.[index];
  const [first] = after ?? [];
  if (!after || !first || !chosen || index === 0) return { points: after, index };
  const { timestamp } = chosen;
  const known = withMoment.get(after);
  if (known?.timestamp === timestamp) return known.choice;
  const choice = findMoment(after, timestamp);
  withMoment.set(after, { timestamp, choice });
  return choice;
}

function findMoment(points: Points, timestamp: number): Choice {
  const same = points.findIndex((point) => Math.abs(point.timestamp - timestamp) < MINUTE_MS);
  if (same >= 0) return { points, index: same };
  const next = points.findIndex((point) => point.timestamp > timestamp);
  if (next <= 0) return { points, index: next < 0 ? points.length - 1 : 0 };
  const dte = points[next]!.dte + (points[next]!.timestamp - timestamp) / DAY_MS;
  return { points: points.toSpliced(next, 0, { timestamp, dte }), index: next };
}
