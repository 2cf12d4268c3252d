import { DEFAULT_ACCOUNT } from '@/ctp-trading/records/account';
import type { TradingState, TradingStatePatch } from '@/ctp-trading/state/trading-state';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import type { CtpSessionRuntime } from '../../shared/trading/state/ctp-session-runtime';
import { formatOrderDetail } from '../../shared/trading/state/order-detail';
import { appendRuntimeLog } from '../../shared/trading/state/runtime-log';
import { tradingLogger } from '../../shared/trading/state/trading-logger';
import type { SessionLogGate } from './session-log-gate';

/** Brings the window's copy up to date and notes for the user what that means. */
export function applyStatePatchWithRuntimeLog(
  store: TradingStore,
  patch: TradingStatePatch,
  gate: SessionLogGate,
  sessionRuntime: CtpSessionRuntime,
): void {
  const startedAt = performance.now();
  const previous = store.getState();
  store.applyStatePatch(patch);
  const next = store.getState();
  sessionRuntime.sync(next);
  logLists(patch, startedAt);

  const followsSession = gate.hasLoggedIn || previous.isLoggedIn;
  const isReset = patch.isLoggedIn === false && hasNoAccount(next);
  const isLogout = isReset && next.connectionOverlay === null;
  if (patch.isLoggedIn && !previous.isLoggedIn) logLogin(next, gate);
  if (followsSession && !isLogout) logConnection(previous, next, gate);
  if (isReset) gate.reset();
  if (patch.trades) logNewTrades(previous, next);
}

function logLists({ orders, trades }: TradingStatePatch, startedAt: number): void {
  if (!orders && !trades) return;
  tradingLogger.info('renderer CTP state patch applied', {
    action: 'ctp.state-patch.apply',
    context: {
      orderCount: orders?.length ?? 0,
      tradeCount: trades?.length ?? 0,
      elapsedMs: Math.round(performance.now() - startedAt),
    },
  });
}

/** A session that is over leaves no account behind; one that is only interrupted keeps it. */
const hasNoAccount = ({ account }: TradingState) => account.accountId === DEFAULT_ACCOUNT.accountId;

function logLogin(next: TradingState, gate: SessionLogGate): void {
  gate.hasLoggedIn = true;
  const { accountId } = next.account;
  const detail = accountId && !hasNoAccount(next) ? `账户 ${accountId} 已登录` : '交易账户已登录';
  appendRuntimeLog('登录', detail, 'success');
}

function logConnection(previous: TradingState, next: TradingState, gate: SessionLogGate): void {
  const statusChanged = previous.wsStatus !== next.wsStatus;
  const linkLost = statusChanged && (next.wsStatus === 'disconnected' || next.wsStatus === 'error');
  const overlayChanged = previous.connectionOverlay !== next.connectionOverlay;
  const overlayRaised =
    overlayChanged && (next.connectionOverlay === 'ctp' || next.connectionOverlay === 'backend');
  if (linkLost || overlayRaised) {
    gate.noteDisconnection();
    appendRuntimeLog('断线', linkLost ? linkLostDetail(next) : overlayDetail(next), 'error');
  }

  const recovers =
    (statusChanged && next.wsStatus === 'connected') || (overlayChanged && next.connectionOverlay === null);
  if (!recovers) return;
  const detail = gate.takeReconnection(next.statusMessage, linkLost || overlayRaised);
  if (detail) appendRuntimeLog('重连', detail, 'success');
}

const linkLostDetail = ({ statusMessage }: TradingState) => statusMessage || '交易连接已断开';

const overlayDetail = ({ connectionOverlay }: TradingState) =>
  connectionOverlay === 'backend' ? '后端连接断开' : 'CTP 交易前置断线';

/** Fills that a query brings are no news. */
function logNewTrades(previous: TradingState, next: TradingState): void {
  const known = new Set(previous.trades.map((trade) => trade.tradeKey));
  for (const trade of next.trades.toReversed()) {
    if (trade.eventSource !== 'realtime' || known.has(trade.tradeKey)) continue;
    appendRuntimeLog('成交', formatOrderDetail(trade), 'success');
  }
}
