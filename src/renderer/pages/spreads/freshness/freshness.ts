import type { SpreadMeta } from '@/http/spreads/spreads-contract';
import { formatTime, SECOND_MS } from '@/shared-core/clock';
import { quoteEpoch } from '../../../shared/spread-matrix/rules/spread-texts';

type Status = NonNullable<SpreadMeta['live']>['status'];

const statusNames: Readonly<Record<Status, string>> = {
  live: '正在更新',
  delayed: '更新延迟',
  offline: '更新中断',
  closed: '休市',
  starting: '正在接入',
};

const LATE_SECONDS = 150;
const LOST_SECONDS = 600;

function statusAt(live: SpreadMeta['live'], now: number): Status | undefined {
  if (!live || (live.status !== 'live' && live.status !== 'delayed')) return live?.status;
  const received = live.source_received_at ? (now - quoteEpoch(live.source_received_at)) / SECOND_MS : 0;
  const lag = Math.max(received, live.lag_seconds ?? 0);
  return lag > LOST_SECONDS ? 'offline' : lag > LATE_SECONDS ? 'delayed' : live.status;
}

/** How fresh what is shown is: a word for it, and whether the user should be warned. */
export function freshnessOf(meta: SpreadMeta | undefined, error: string, now: number) {
  const status = statusAt(meta?.live ?? null, now);
  const tone = error ? 'offline' : (status ?? 'history');
  const text = error ? '页面读取中断' : status ? statusNames[status] : meta ? '历史数据' : '正在读取';
  return { tone, text, isAlert: tone === 'delayed' || tone === 'offline' };
}

type Missing = null | undefined;

/** 2026-03-18 10:35:00 on the Shanghai clock */
export const localTime = (time: string | Missing): string => (time ? formatTime(quoteEpoch(time)) : '—');

export const minuteTime = (time: string | Missing): string =>
  time ? localTime(time).slice(0, 16) : '尚无完成分钟';
