import { SECOND_MS } from '@/shared-core/clock';
import { toFigureOrNull } from '@/shared-core/records';
import type { StreamRecord } from './subscription-filter';

/** What a record says of its time, in seconds or milliseconds; null when that is none. */
export function statedTime({ tm }: StreamRecord): number | null {
  const time = toFigureOrNull(tm);
  if (time === null || time < 1e9) return null;
  return time < 1e12 ? time * SECOND_MS : time;
}

/** The moment of a live record: by its own word, else when it came. */
export const recordTime = (record: StreamRecord, arrivedAt = Date.now()): number =>
  statedTime(record) ?? arrivedAt;
