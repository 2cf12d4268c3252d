import type { GexReplayFrame } from '@/http/gamma/gamma-contract';
import { isFiniteNumber } from '@/shared-core/format/numbers';
import { frameClock, frameTradingMin } from '../records/replay-frame';
import { tsTradingMin } from '../records/trading-minute';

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

const pointsOf = (frames: readonly GexReplayFrame[]): NetGexTrackPoint[] =>
  frames.flatMap(({ ts, net_gex_bn: v }) => (isFiniteNumber(v) ? [{ v, ts: frameClock(ts) }] : []));

/** A month's day, up to the frame that is replayed. */
export function selectNetGexTrack(
  frames: readonly GexReplayFrame[],
  until: GexReplayFrame | null,
): readonly NetGexTrackPoint[] {
  if (!until) return downsampleTrack(pointsOf(frames));
  // Clocks without a date begin anew after midnight: only the trading minute tells what came before.
  const end = frameTradingMin(until.ts);
  return downsampleTrack(pointsOf([...frames.filter(({ ts }) => frameTradingMin(ts) < end), until]));
}

/** The day of several months together. A month counts from its first value on, and then with its latest. */
export function selectSummedNetGexTrack(
  monthFrames: readonly (readonly GexReplayFrame[])[],
  until: GexReplayFrame | null = null,
): readonly NetGexTrackPoint[] {
  const end = until ? frameTradingMin(until.ts) : Number.POSITIVE_INFINITY;
  const months = monthFrames.map((frames) =>
    pointsOf(frames.filter(({ ts }) => frameTradingMin(ts) <= end)).map((point) => ({
      ...point,
      minute: tsTradingMin(point.ts),
    })),
  );
  const clocks = new Map(months.flat().map(({ minute, ts }) => [minute, ts]));
  const next = months.map(() => 0);
  const summed = [...clocks]
    .sort(([one], [other]) => one - other)
    .map(([minute, ts]) => {
      let v = 0;
      months.forEach((points, month) => {
        while ((points[next[month]!]?.minute ?? Number.POSITIVE_INFINITY) <= minute) next[month]!++;
        v += points[next[month]! - 1]?.v ?? 0;
      });
      return { v, ts };
    });
  return downsampleTrack(summed);
}
