import type { TradingStatePatch } from '@/ctp-trading/state/trading-state';
import type { TradingStore } from '@/ctp-trading/state/trading-store';

const STATE_PATCH_BATCH_MS = 100;

/** Publishes the changes of the store, at most ten times a second. Returns the undo, which drops what waits. */
export function publishStatePatches(
  store: TradingStore,
  publish: (patch: TradingStatePatch) => void,
): () => void {
  let pendingStatePatch: TradingStatePatch = {};
  let timer: ReturnType<typeof setTimeout> | undefined;
  const unsubscribe = store.subscribe((_state, patch) => {
    pendingStatePatch = { ...pendingStatePatch, ...patch };
    timer ??= setTimeout(() => {
      const taken = pendingStatePatch;
      pendingStatePatch = {};
      timer = undefined;
      publish(taken);
    }, STATE_PATCH_BATCH_MS);
  });
  return () => {
    unsubscribe();
    clearTimeout(timer);
  };
}
