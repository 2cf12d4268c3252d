import type { SiteProbeSite } from '@/ctp-trading/requests/session';
import type { TradingState } from '@/ctp-trading/state/trading-state';

/** Whether the gateway can be asked: a refused login shows as disconnected although the link stands. */
export function isSiteProbeGatewayReady({
  wsStatus,
  statusCode,
}: Pick<TradingState, 'wsStatus' | 'statusCode'>): boolean {
  return wsStatus === 'connected' || (wsStatus === 'disconnected' && statusCode === 'login-refused');
}

const PROBE_ERROR_TEXTS: ReadonlyMap<string, string> = new Map([
  ['', ''],
  ['PROBE_IN_PROGRESS', '上一轮测速尚未结束'],
  ['TIMEOUT', '测速超时'],
  ['DISCONNECTED', '连接已断开'],
]);

export const siteProbeErrorText = (errorCode: string) => PROBE_ERROR_TEXTS.get(errorCode) ?? '测速失败';

export function formatSiteLatency(status: string, latencyMs: number | undefined): string {
  if (status === 'timeout') return '超时';
  if (status !== 'ok' || latencyMs === undefined || !Number.isFinite(latencyMs)) return '失败';
  return `${latencyMs.toFixed(1)}ms`;
}

/** Only the way to the trading front counts; -1 when none was reached. */
export function fastestTdIndex(rows: readonly Pick<SiteProbeSite, 'tdStatus' | 'tdLatencyMs'>[]): number {
  const latencies = rows.map(({ tdStatus, tdLatencyMs }) =>
    tdStatus === 'ok' && tdLatencyMs !== undefined ? tdLatencyMs : Number.POSITIVE_INFINITY,
  );
  const least = Math.min(...latencies);
  return Number.isFinite(least) ? latencies.indexOf(least) : -1;
}
