import type { ElectronApi } from '@/bridge';
import { followTradingState } from '@/ctp-trading/replica/follow-trading-state';
import {
  clearPositionRealtimePnlCache,
  shouldClearPositionRealtimePnlCache,
} from '../../shared/trading/positions/realtime-pnl';
import type { TradingCore } from '../../shared/trading/provider/trading-core';
import { applyMarketBatch } from '../../shared/trading/quotes/market-data-bus';
import { applyStatePatchWithRuntimeLog } from './apply-state-patch';
import type { RiskQueue } from './risk/risk-queue';
import { SessionLogGate } from './session-log-gate';

interface WiringOptions {
  readonly risks: RiskQueue;
  /** The window knows the trading state, or knows that it will not. */
  readonly onSettled: () => void;
  readonly onFailed: (message: string) => void;
}

const FAILED = '交易服务初始化失败';

/** Lets the window's trading follow the main process's. Returns the undo. */
export function wireTrading(
  bridge: ElectronApi,
  { store, sessionRuntime, marketDataBus }: TradingCore,
  { risks, onSettled, onFailed }: WiringOptions,
): () => void {
  const gate = new SessionLogGate();
  const undo = [
    store.subscribe((_state, patch) => {
      if (shouldClearPositionRealtimePnlCache(patch)) clearPositionRealtimePnlCache();
      if (patch.isLoggedIn === false) risks.declineAll();
    }),
    bridge.onCtpRiskRequest(({ requestId, request }) => {
      if (request) risks.add({ requestId, request });
      else risks.withdraw(requestId);
    }),
    followTradingState(bridge, {
      onSnapshot(state, marketData) {
        store.replaceState(state);
        sessionRuntime.sync(state);
        gate.hasLoggedIn = state.isLoggedIn;
        marketDataBus.publishBatch(marketData);
        onSettled();
      },
      onPatch: (patch) => applyStatePatchWithRuntimeLog(store, patch, gate, sessionRuntime),
      onMarketBatch: (batch) => applyMarketBatch(marketDataBus, batch),
      onFailure(error) {
        const message = (error instanceof Error && error.message) || FAILED;
        store.updateWSStatus('error', message);
        sessionRuntime.sync(store.getState());
        onSettled();
        onFailed(message);
      },
    }),
    () => marketDataBus.dispose(),
  ];
  return () => {
    for (const release of undo) release();
  };
}
