import { selectTradingSessionViewStateFromSession } from '../../trading/provider/session-view';
import type { CtpSessionState } from '../../trading/state/session-state';
import { showOrderNotice } from './order-notice';

/** Whether orders can be begun now; tells the user why not. */
export function passTradingGate(session: Pick<CtpSessionState, 'status'>): boolean {
  const { phase, gateTitle } = selectTradingSessionViewStateFromSession(session);
  if (phase === 'ready') return true;
  showOrderNotice({ tone: 'error', title: '交易未就绪', description: gateTitle });
  return false;
}
