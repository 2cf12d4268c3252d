import { clamp } from '@/shared-core/format/numbers';
import type { StrategyTimeline } from '@/strategy-core/table/timeline';

export type StrategyTimelinePoint = StrategyTimeline['points'][number];

/** The chosen moment; a place beyond an end is that end. */
export function resolveTimelinePoint(
  points: readonly StrategyTimelinePoint[] | undefined,
  index: number,
): StrategyTimelinePoint | undefined {
  return points?.[clamp(index, 0, points.length - 1)];
}

/** 2天12小时, 3天, 0小时 */
export function formatRemainingTime(dte: number): string {
  const hours = Math.max(0, Math.floor(dte * 24));
  const [days, rest] = [Math.floor(hours / 24), hours % 24];
  return `${days > 0 ? `${days}天` : ''}${rest > 0 || days === 0 ? `${rest}小时` : ''}`;
}
