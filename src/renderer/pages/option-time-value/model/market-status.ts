import type { TimeValueMeta } from '@/http/time-value/time-value-contract';
import { MINUTE_MS } from '@/shared-core/clock';

/** Older figures say nothing of the present. */
const REALTIME_MS = 2 * MINUTE_MS;

export function marketStatus(meta: TimeValueMeta | undefined, ageMs: number): string {
  if (!meta) return '连接数据源';
  if (meta.freshness === 'unavailable') return '暂无严格报价汇总';
  if (meta.market_state === 'closed') return '休市 · 收盘快照';
  return meta.freshness === 'realtime' && ageMs <= REALTIME_MS ? '交易中 · 实时行情' : '交易中 · 部分快照';
}
