import { useEffect, useMemo } from 'react';
import { DATA_SOURCES } from '@/http/live/live-contract';
import { SECOND_MS } from '@/shared-core/clock';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { buildOptionChainGreeksFilter } from '@/shared-realtime/chain-filters';
import { createMatcher } from '@/shared-realtime/subscription-filter';
import { useSubscribe } from '@/shared-realtime/use-subscribe';
import { useAuthStore } from '../../../ground/session/auth-store';
import type { OptionChainRuntime } from '../../../shared/option-chain-parts/model/use-option-chain-runtime';
import { createOptionChainActivitySource } from './activity-source';

/** How fast the prices of a loaded chain move. Away from the window or the network nothing is measured. */
export function useOptionChainActivity(
  profile: ProductProfile | null | undefined,
  expiration: string | undefined,
  { source: chain, isError, isLoading, staticRows }: OptionChainRuntime,
  isTracked: boolean,
) {
  const tickSize = profile?.optionMinimumPriceMove;
  const productUnd = profile?.productUnd;
  // biome-ignore lint/correctness/useExhaustiveDependencies: every chain has a source of its own
  const activity = useMemo(
    () => createOptionChainActivitySource({ tickSize }),
    [productUnd, expiration, tickSize],
  );
  const userId = useAuthStore(({ isAuthenticated, user }) => (isAuthenticated ? user?.id : undefined));

  useEffect(
    () => activity.setSourceState({ enabled: isTracked, error: isError }),
    [activity, isTracked, isError],
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: other rows are another chain
  useEffect(
    () => activity.setReference(chain.getSnapshot(), !isLoading && !isError),
    [activity, chain, staticRows, isLoading, isError],
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: another user begins anew
  useEffect(() => activity.reset(), [activity, userId]);
  useEffect(() => {
    if (!isTracked) return;
    const end = new AbortController();
    const pause = () => activity.setPaused(document.hidden || !navigator.onLine);
    pause();
    document.addEventListener('visibilitychange', pause, end);
    for (const change of ['online', 'offline']) window.addEventListener(change, pause, end);
    const timer = setInterval(() => activity.refresh(), SECOND_MS);
    return () => {
      end.abort();
      clearInterval(timer);
    };
  }, [activity, isTracked]);

  const filter = buildOptionChainGreeksFilter(profile, expiration);
  useSubscribe({
    source: DATA_SOURCES.OPTIONGREEKS,
    filter,
    enabled: isTracked && staticRows.length > 0 && filter !== undefined,
    onData: (message) => {
      const model = chain.getSnapshot();
      if (model && message.optiongreeks && createMatcher(filter)(message)) activity.ingest(message, model);
    },
  });
  return activity;
}
