import { isFiniteNumber } from '@/shared-core/format/numbers';
import { frameClock, type ReplayFrame } from '../records/replay-frame';

/** The net exposure at one moment of a day, in billions. */
export interface NetGexTrackPoint {
  v: number;
  /** "HH:MM:SS" */
  ts: string;
}

const NET_GEX_TRACK_MAX_POINTS = 120;

/** Both ends stay. */
export function downsampleTrack(points: readonly NetGexTrackPoint[]): readonly NetGexTrackPoint[] {
  if (points.length <= NET_GEX_TRACK_MAX_POINTS) return points;
  const step = (points.length - 1) / (NET_GEX_TRACK_MAX_POINTS - 1);
  return Array.from({ length: NET_GEX_TRACK_MAX_POINTS }, (_, index) => points[Math.round(index * step)]!);
}

/** A month's day, up to the frame that is replayed. */
export function selectNetGexTrack(
  frames: readonly ReplayFrame[],
  until: ReplayFrame | null,
): readonly NetGexTrackPoint[] {
  const known = until ? [...frames.filter(({ ts }) => ts < until.ts), until] : frames;
  const points = known.flatMap(({ ts, net_gex_bn: v }) =>
    isFiniteNumber(v) ? [{ v, ts: frameClock(ts) }] : [],
  );
  return downsampleTrack(points);
}
