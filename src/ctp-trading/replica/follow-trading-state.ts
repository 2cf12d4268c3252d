import type { MarketTick } from '../records/market-tick';
import type { TradingState, TradingStatePatch } from '../state/trading-state';
import type { CtpMarketBatch, MarketBatchText } from './market-batch';
import { readMarketBatch } from './market-batch';
import { StateReader } from './state-reader';
import type { StateUpdate } from './state-update';

export interface TradingStateFollower {
  /** Comes once, before everything else. */
  onSnapshot(state: TradingState, marketData: readonly MarketTick[]): void;
  onPatch(patch: TradingStatePatch): void;
  onMarketBatch(batch: CtpMarketBatch): void;
  /** The main process did not take the window on. */
  onFailure(error: unknown): void;
}

/** What the main process offers for this. */
interface TradingBridge {
  subscribeCtp(): Promise<{ readonly marketData: readonly MarketTick[] }>;
  unsubscribeCtp(): void;
  onCtpStatePatch(listener: (update: StateUpdate) => void): () => void;
  onCtpMarketBatch(listener: (text: MarketBatchText) => void): () => void;
}

/**
 * Keeps a window's copy of the trading state equal to that of the main process: first a snapshot, then every
 * change in its order. Returns the undo, which also withdraws what the window has asked for.
 */
export function followTradingState(bridge: TradingBridge, follower: TradingStateFollower): () => void {
  const reader = new StateReader();
  let isFollowing = false;
  let hasEnded = false;

  // Whatever arrives before the answer is in the snapshot already.
  const stopPatches = bridge.onCtpStatePatch((update) => {
    const patch = reader.read(update);
    if (patch && isFollowing) follower.onPatch(patch);
  });
  const stopBatches = bridge.onCtpMarketBatch((text) => {
    if (isFollowing) follower.onMarketBatch(readMarketBatch(text));
  });

  bridge.subscribeCtp().then(
    ({ marketData }) => {
      if (hasEnded) return;
      isFollowing = true;
      follower.onSnapshot(reader.state, marketData);
    },
    (error: unknown) => {
      if (!hasEnded) follower.onFailure(error);
    },
  );

  return () => {
    hasEnded = true;
    isFollowing = false;
    stopPatches();
    stopBatches();
    bridge.unsubscribeCtp();
  };
}
