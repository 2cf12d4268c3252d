import { useEffect, useMemo } from 'react';
import { DATA_SOURCES } from '@/http/live/live-contract';
import { SECOND_MS } from '@/shared-core/clock';
import { buildOptionChainGreeksFilter } from '@/shared-realtime/chain-filters';
import { createMatcher } from '@/shared-realtime/subscription-filter';
import { useSubscribe } from '@/shared-realtime/use-subscribe';
import { useAuthStore } from '../../../ground/session/auth-store';
import type { OptionChainRuntime } from '../../../shared/option-chain-parts/model/use-option-chain-runtime';
import type { LightChartSymbol } from '../page-contract';
import { createOptionChainActivitySource } from './activity-source';

/** How fast the prices of a loaded chain move. Away from the window or the network nothing is measured. */
export function useOptionChainActivity(
  { profile, expiry, code }: LightChartSymbol,
  { source: chain, isError, isLoading, staticRows }: OptionChainRuntime,
) {
  const tickSize = profile.optionMinimumPriceMove;
  // biome-ignore lint/correctness/useExhaustiveDependencies: every chain has a source of its own
  const activity = useMemo(() => createOptionChainActivitySource({ tickSize }), [code, tickSize]);
  const userId = useAuthStore(({ isAuthenticated, user }) => (isAuthenticated ? user?.id : undefined));

  useEffect(() => activity.setSwitches({ error: isError }), [activity, isError]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: other rows are another chain
  useEffect(
    () => activity.setReference(chain.getSnapshot(), !isLoading && !isError),
    [activity, chain, staticRows, isLoading, isError],
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: another user begins anew
  useEffect(() => activity.reset(), [activity, userId]);
  useEffect(() => {
    const end = new AbortController();
    const pause = () => activity.setSwitches({ paused: document.hidden || !navigator.onLine });
    pause();
    document.addEventListener('visibilitychange', pause, end);
    for (const change of ['online', 'offline']) window.addEventListener(change, pause, end);
    const timer = setInterval(() => activity.refresh(), SECOND_MS);
    return () => {
      end.abort();
      clearInterval(timer);
    };
  }, [activity]);

  const filter = buildOptionChainGreeksFilter(profile, expiry);
  useSubscribe({
    source: DATA_SOURCES.OPTIONGREEKS,
    filter,
    enabled: staticRows.length > 0 && filter !== undefined,
    onData: (message) => {
      const model = chain.getSnapshot();
      if (model && message.optiongreeks && createMatcher(filter)(message)) activity.ingest(message, model);
    },
  });
  return activity;
}
