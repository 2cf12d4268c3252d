import type { SpreadMinutePoint } from '@/http/spreads/spreads-contract';
import { MINUTE_MS } from '@/shared-core/clock';
import { quoteEpoch } from '../../../shared/spread-matrix/rules/spread-texts';

export interface MinuteRow {
  time: string;
  spread: number | null;
  /** Where both prices come from; none where minutes are missing. */
  note?: string;
}

/** The day's minutes, with an empty row wherever some are missing: it interrupts the line. */
export function buildIntradayRows(
  intraday: readonly SpreadMinutePoint[],
  formatTime: (time: string) => string,
  noteFor: (point: SpreadMinutePoint) => string,
): MinuteRow[] {
  let previous: number | undefined;
  return intraday.flatMap((point) => {
    const at = quoteEpoch(point.sample_ts);
    const hasGap = previous !== undefined && at - previous > MINUTE_MS;
    previous = at;
    const time = formatTime(point.sample_ts);
    const row: MinuteRow = { time, spread: point.spread, note: noteFor(point) };
    return hasGap ? [{ time: `${time} 前缺口`, spread: null }, row] : [row];
  });
}
