import { useEffect } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { OptionChainStaticRow } from '../../../shared/option-chain-parts/model/chain-model';
import { useLoadedChain } from '../../../shared/option-chain-parts/model/use-loaded-chain';
import type { OptionChainRuntime } from '../../../shared/option-chain-parts/model/use-option-chain-runtime';
import { useServiceQuotes } from '../../../shared/option-chain-parts/model/use-service-quotes';
import type { createOptionChainActivitySource } from '../activity/activity-source';
import { useOptionChainActivity } from '../activity/use-option-chain-activity';

interface LiveRuntimeRequest {
  readonly activeProfile: ProductProfile | null | undefined;
  readonly activeExpiration: string | null | undefined;
  /** Measures how fast the options' prices move. */
  readonly trackActivity?: boolean;
  /** Loads and hears nothing when false. */
  readonly live?: boolean;
}

interface OptionChainLiveRuntime extends OptionChainRuntime {
  readonly activitySource: ReturnType<typeof createOptionChainActivitySource>;
}

const NO_ROWS: readonly OptionChainStaticRow[] = [];
const NO_TICKS = new Map<string, never>();

/** A month's options as the web service tells of them, without the quotes of a trading account. */
export function useOptionChainLiveRuntime({
  activeProfile,
  activeExpiration,
  trackActivity = false,
  live = true,
}: LiveRuntimeRequest): OptionChainLiveRuntime {
  const profile = live ? activeProfile : undefined;
  const expiration = (live && activeExpiration) || undefined;
  const { snapshot, dto, loaded, chain } = useLoadedChain(profile, expiration);
  const { isError, isLoading, dataUpdatedAt: loadedAt, refetch } = snapshot;
  useEffect(() => {
    if (loaded) chain.rebuild(loaded, loadedAt, NO_TICKS);
  }, [chain, loaded, loadedAt]);
  const staticRows = loaded?.staticRows ?? NO_ROWS;
  useServiceQuotes({ chain, profile, expiration, dto, hasRows: staticRows.length > 0 });
  const runtime: OptionChainRuntime = {
    isError,
    isLoading,
    retry: () => void refetch(),
    marketDataDto: dto,
    source: chain,
    staticRows,
    underlyingContractCode: loaded?.underlyingContractCode ?? '',
  };
  return { ...runtime, activitySource: useOptionChainActivity(profile, expiration, runtime, trackActivity) };
}
