import { SECOND_MS } from '@/shared-core/clock';
import { isFiniteNumber } from '@/shared-core/format/numbers';

/** What an option chain's provider reports again and again, each with a speed of its own. */
export const ACTIVITY_METRICS = ['volume', 'bid', 'ask', 'last'] as const;
export type ActivityMetric = (typeof ACTIVITY_METRICS)[number];

interface ActivityPoint {
  /** Of the provider. */
  readonly time: number;
  readonly received: number;
  readonly value: number;
}

/** The latest history of one figure of an option, and why it begins where it does. */
export interface OptionChainActivityField {
  readonly points: readonly ActivityPoint[];
  readonly marker: 'missing' | 'warming' | 'reset' | 'gap';
  readonly reason?: string;
}

export interface OptionChainActivityWindow {
  readonly status: OptionChainActivityField['marker'] | 'ready' | 'stale';
  /** Price steps or lots per second. */
  readonly value?: number;
  readonly change?: number;
  /** How long the change took. */
  readonly observedSec: number;
  readonly sourceAgeSec?: number;
  readonly reason?: string | undefined;
  readonly startTimeMs?: number | undefined;
  readonly endTimeMs?: number | undefined;
  readonly receivedAtMs?: number | undefined;
}

const RETENTION_MS = 45 * SECOND_MS;
const MOST_POINTS = 4096;

/** With one point more, or a newer value of the same moment. */
export function withPoint(field: OptionChainActivityField, point: ActivityPoint): OptionChainActivityField {
  const before = field.points.at(-1)?.time === point.time ? field.points.slice(0, -1) : field.points;
  const points = [...before, point];
  const cutoff = point.time - RETENTION_MS;
  // The newest point before the cutoff stays: the longest window begins there.
  const anchor = Math.max(
    0,
    points.findLastIndex(({ time }) => time < cutoff),
  );
  const kept = points.slice(Math.max(anchor, points.length - MOST_POINTS));
  return field.marker === 'missing' ? { points: kept, marker: 'warming' } : { ...field, points: kept };
}

/** How fast a figure has moved over the last seconds. */
export function windowFor(
  { points, marker, reason }: OptionChainActivityField,
  seconds: number,
  metric: ActivityMetric,
  tickSize: number | undefined,
): OptionChainActivityWindow {
  const end = points.at(-1);
  if (!end) return { status: marker, reason, observedSec: 0 };
  const start = points.findLast(({ time }) => time <= end.time - seconds * SECOND_MS);
  const first = start ?? points[0] ?? end;
  const observedSec = (end.time - first.time) / SECOND_MS;
  const base = { observedSec, startTimeMs: first.time, endTimeMs: end.time, receivedAtMs: end.received };

  const unit = metric === 'volume' ? 1 : tickSize;
  if (!isFiniteNumber(unit) || unit <= 0) {
    return { ...base, status: 'missing', reason: '最小变动价位未提供，不能换算跳/秒' };
  }
  if (!start) {
    const status = points.length > 1 || marker === 'missing' ? 'warming' : marker;
    return { ...base, status, reason: reason ?? `正在积累 ${seconds} 秒提供方样本` };
  }
  const change = end.value - start.value;
  const speed = change / observedSec / unit;
  if (!Number.isFinite(speed)) return { ...base, status: 'missing', reason: '速率超出有效数值范围' };
  return {
    ...base,
    status: 'ready',
    change,
    // Nothing that fell is written as "-0".
    value: speed || 0,
    reason:
      observedSec > seconds ? `实际采样跨度 ${observedSec.toFixed(1)} 秒，目标 ${seconds} 秒` : undefined,
  };
}
