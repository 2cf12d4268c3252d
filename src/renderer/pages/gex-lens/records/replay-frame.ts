import type { GexReplayFrame } from '@/http/gamma/gamma-contract';
import { tsTradingMin } from './trading-minute';

/** "HH:MM:SS" of "YYYY-MM-DD HH:MM:SS"; a bare clock text as it is. */
export const frameClock = (ts: string): string => (/[ T]/.test(ts) ? ts.slice(11, 19) : ts);

export const frameTradingMin = (ts: string): number => tsTradingMin(frameClock(ts));

/** The nearest in time, the earliest of equals; 0 without any. */
export function nearestFrameIndex(frames: readonly GexReplayFrame[], minute: number): number {
  let nearest = 0;
  let least = Number.POSITIVE_INFINITY;
  frames.forEach(({ ts }, index) => {
    const distance = Math.abs(frameTradingMin(ts) - minute);
    if (distance < least) [nearest, least] = [index, distance];
  });
  return nearest;
}

/** From it on the event has happened; the last frame when it comes after all of them. */
export function frameIndexOfEvent(frames: readonly GexReplayFrame[], minute: number): number {
  const index = frames.findIndex(({ ts }) => frameTradingMin(ts) >= minute);
  return index < 0 ? Math.max(0, frames.length - 1) : index;
}

/** How it stood when the event happened: the last frame up to its minute. */
export const frameAtEvent = (frames: readonly GexReplayFrame[], minute: number): GexReplayFrame | undefined =>
  frames.findLast(({ ts }) => frameTradingMin(ts) <= minute);
