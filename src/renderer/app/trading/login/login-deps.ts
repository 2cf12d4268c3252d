import type { ElectronApi } from '@/bridge';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import type { CtpTradingActions } from '../../../shared/trading/provider/trading-actions';
import type { CtpSessionRuntime } from '../../../shared/trading/state/ctp-session-runtime';

/** What a login needs of the window around it. */
export interface CtpLoginDeps {
  readonly bridge: Pick<
    ElectronApi,
    'getCtpRuntimeEndpoint' | 'restartCtpGateway' | 'readRememberedCtpLoginAccount'
  > | null;
  readonly store: Pick<TradingStore, 'getState' | 'subscribe'>;
  readonly sessionRuntime: Pick<CtpSessionRuntime, 'sync'>;
  readonly actions: Pick<CtpTradingActions, 'connect' | 'login' | 'changePassword' | 'querySites'>;
  readonly notify: { readonly success: (text: string) => void; readonly error: (text: string) => void };
}
