import type { ConnectionOverlay } from '@/ctp-trading/records/session';
import { CTP_CONNECTION_STATUS_MESSAGE } from '@/ctp-trading/vocabulary/connection-status';

export interface OverlayCopy {
  readonly title: string;
  readonly message: string;
  readonly hint?: string;
  /** Whether something is being done about it. */
  readonly tone: 'progress' | 'warning';
}

export const CONNECTION_OVERLAY_COPY: Readonly<Record<ConnectionOverlay, OverlayCopy>> = {
  backend: {
    title: '交易网关已断开',
    message: '与本地交易网关的连接中断，暂时无法查看行情和交易。',
    hint: '已提交的委托不受影响，请以恢复后的委托状态为准。',
    tone: 'warning',
  },
  ctp: {
    title: '交易连接已断开',
    message: '期货公司的交易或行情前置连接中断，恢复前请勿依据当前画面交易。',
    hint: '长时间没有恢复时，请退出 CTP 登录后重新登录。',
    tone: 'warning',
  },
  recovering: {
    title: '正在恢复交易会话',
    message: '连接已恢复，正在重新登录并同步委托、成交和持仓。',
    tone: 'progress',
  },
};

export const CTP_RECONNECTING_COPY: OverlayCopy = {
  title: '正在恢复交易连接',
  message: '前置连接正在恢复，完成后将自动返回。',
  tone: 'progress',
};

export interface FrontFlags {
  /** Null until reported. */
  readonly trader: boolean | null;
  readonly market: boolean | null;
}

/** How the two fronts stand; `wasDown` tells which have been seen down. */
export function frontStatusLines(
  overlay: ConnectionOverlay,
  connected: FrontFlags,
  wasDown: FrontFlags,
  isReconnecting: boolean,
): string[] {
  if (overlay === 'backend') return [];
  const line = (
    isConnected: boolean | null,
    hasBeenDown: boolean | null,
    down: string,
    recovered: string,
  ) => {
    if (isConnected === false) return down;
    return isReconnecting && hasBeenDown && isConnected ? recovered : '';
  };
  return [
    line(connected.trader, wasDown.trader, '交易断开', CTP_CONNECTION_STATUS_MESSAGE['trader-recovered']),
    line(connected.market, wasDown.market, '行情断开', CTP_CONNECTION_STATUS_MESSAGE['market-recovered']),
  ].filter(Boolean);
}
