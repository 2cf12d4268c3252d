import type { CtpSessionState } from '../state/session-state';

/** What views that need a trading account show in place of their content. */
export const SESSION_VIEW_STATES = {
  ready: { phase: 'ready', gateTitle: '' },
  recovering: { phase: 'recovering', gateTitle: '正在恢复交易数据...' },
  initializing: { phase: 'initializing', gateTitle: '正在加载交易数据...' },
  loginRequired: { phase: 'login-required', gateTitle: '请先登录交易账户' },
} as const;

export type TradingSessionView = (typeof SESSION_VIEW_STATES)[keyof typeof SESSION_VIEW_STATES];

export function selectTradingSessionViewStateFromSession({
  status,
}: Pick<CtpSessionState, 'status'>): TradingSessionView {
  switch (status) {
    case 'ready':
      return SESSION_VIEW_STATES.ready;
    case 'recovering':
      return SESSION_VIEW_STATES.recovering;
    case 'logging-in':
      return SESSION_VIEW_STATES.initializing;
    default:
      return SESSION_VIEW_STATES.loginRequired;
  }
}
