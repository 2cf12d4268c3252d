import { clamp } from '@/shared-core/format/numbers';
import type { TimeAxis, TimeSource } from '../contract';

/** The first bar in view and its place, so that a change before it doesn't move the picture. */
export type ViewportAnchor = { time: number; coordinate: number };

export function captureTimeViewportAnchor(times: TimeSource, axis: TimeAxis): ViewportAnchor | undefined {
  const { from } = axis.visibleRange;
  if (times.length === 0 || !Number.isFinite(from)) return undefined;
  const time = times.timeAt(clamp(Math.ceil(from), 0, times.length - 1));
  const coordinate = axis.timeToCoordinate(time);
  return coordinate !== undefined && Number.isFinite(coordinate) ? { time, coordinate } : undefined;
}
