import { useQueries } from '@tanstack/react-query';
import { use, useEffect, useMemo, useState } from 'react';
import { createStore, type StoreApi } from 'zustand';
import { DATA_SOURCES } from '@/http/live/live-contract';
import { marketQueries } from '@/http/market/market-queries';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import { RealtimeContext } from '@/shared-realtime/realtime-context';
import { equals } from '@/shared-realtime/subscription-filter';
import {
  extractGreeksSnapshotFromDto,
  type GreeksByInstrument,
  mergeGreeksBaseline,
  mergePositionRiskGreeks,
} from './greeks-merges';
import { type GreeksSubscription, identifySubscriptions } from './greeks-subscriptions';

interface Greeks {
  readonly byInstrumentId: GreeksByInstrument;
  /** When the last live message said something of these contracts; null before the first. */
  readonly lastUpdatedAt: number | null;
}

export type GreeksStore = StoreApi<Greeks>;

const createGreeksStore = (): GreeksStore =>
  createStore(() => ({ byInstrumentId: new Map(), lastUpdatedAt: null }));

function listChains(subscriptions: readonly GreeksSubscription[]): [string, string[]][] {
  const chains = new Map<string, string[]>();
  for (const { productUnd, expiration } of subscriptions) {
    chains.set(productUnd, [...(chains.get(productUnd) ?? []), expiration].sort());
  }
  return [...chains];
}

/** Outside of the hook, so that the chains are gone through only when one of them has changed. */
const listLoaded = <Data>(results: readonly { readonly data: Data; readonly dataUpdatedAt: number }[]) =>
  results.flatMap(({ data, dataUpdatedAt }) => (data ? [{ dto: data, loadedAt: dataUpdatedAt }] : []));

/** The greeks of the options held: first as the chains have them, then live. */
export function usePositionRiskGreeks(current: readonly GreeksSubscription[]): GreeksStore {
  const [store] = useState(createGreeksStore);
  const realtime = use(RealtimeContext);
  const identity = identifySubscriptions(current);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the same contracts are the same subscriptions
  const subscriptions = useMemo(() => current, [identity]);
  const ids = useMemo(
    () => new Set(subscriptions.flatMap(({ instrumentIds }) => instrumentIds)),
    [subscriptions],
  );

  useEffect(() => {
    store.setState(({ byInstrumentId }) => ({
      byInstrumentId: new Map([...byInstrumentId].filter(([id]) => ids.has(id))),
    }));
  }, [ids, store]);

  const chains = useQueries({
    queries: listChains(subscriptions).map(([productUnd, months]) => marketQueries.dto(productUnd, months)),
    combine: listLoaded,
  });
  useEffect(() => {
    store.setState(({ byInstrumentId, lastUpdatedAt }) => ({
      byInstrumentId: chains.reduce((known, { dto, loadedAt }) => {
        const loaded = extractGreeksSnapshotFromDto(dto, ids);
        // Without live messages since then it is the chain that is right: the connection may have been down.
        const isNewer = loadedAt > (lastUpdatedAt ?? 0);
        return isNewer ? mergeGreeksBaseline(loaded, known) : mergeGreeksBaseline(known, loaded);
      }, byInstrumentId),
    }));
  }, [chains, ids, store]);

  useEffect(() => {
    if (!realtime) return;
    const stops = subscriptions.map((subscription) => {
      const { productUnd, expiration } = subscription;
      const filter = { prodUnd: equals(productUnd), expiry_month: equals(formatYYMM(expiration)) };
      return realtime.subscribe(DATA_SOURCES.OPTIONGREEKS, filter, (message) => {
        const { byInstrumentId } = store.getState();
        const merged = mergePositionRiskGreeks(byInstrumentId, message, subscription);
        // Equal numbers count, too: the stream lives.
        if (merged !== byInstrumentId) {
          store.setState({ byInstrumentId: merged, lastUpdatedAt: Date.now() });
        }
      });
    });
    return () => {
      for (const stop of stops) stop();
    };
  }, [realtime, subscriptions, store]);
  return store;
}
