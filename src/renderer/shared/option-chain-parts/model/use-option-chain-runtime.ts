import { useEffect, useEffectEvent, useMemo } from 'react';
import { hasLiveQuotes } from '@/ctp-trading/records/session-health';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { MarketDataDto } from '@/strategy-core/instruments/market-data';
import { resolveCtpUnderlyingContractCode } from '../../trading/positions/linked-products';
import { useCtpMarketDataBus, useCtpSession, useCtpTradingState } from '../../trading/provider/hooks';
import type { MarketDataBatch } from '../../trading/quotes/market-data-bus';
import { useCtpMarketDataBatch, useCtpMarketDataDemand } from '../../trading/quotes/quote-hooks';
import type { OptionChainModel, OptionChainModelSource, OptionChainStaticRow } from './chain-model';
import { useLoadedChain } from './use-loaded-chain';
import { useServiceQuotes } from './use-service-quotes';

interface RuntimeRequest {
  readonly activeExpiration: string | null | undefined;
  readonly activeProfile: ProductProfile | null | undefined;
  readonly widgetId: string;
}

export interface OptionChainRuntime {
  /** The last attempt to load the month has failed; what was loaded before stays. */
  readonly isError: boolean;
  readonly isLoading: boolean;
  readonly retry: () => void;
  readonly marketDataDto: MarketDataDto | null;
  /** Another object for another month. Read it where a price is drawn, never while rendering a table. */
  readonly source: OptionChainModelSource;
  readonly staticRows: readonly OptionChainStaticRow[];
  readonly underlyingContractCode: string;
}

const NO_ROWS: readonly OptionChainStaticRow[] = [];
const NO_CODES: readonly string[] = [];
const NO_TICKS: MarketDataBatch = new Map();

/**
 * Loads a month's options and keeps their quotes and greeks live. Rendering follows what was loaded alone; what
 * changes with every tick is read from `source`.
 */
export function useTarvikOptionChainRuntime(request: RuntimeRequest): OptionChainRuntime {
  const { activeProfile: profile, widgetId } = request;
  const expiration = request.activeExpiration || undefined;
  const hasChain = Boolean(profile?.productUnd && expiration);

  const instruments = useCtpTradingState((state) => state.instruments);
  const ctpUnderlying = useMemo(
    () => resolveCtpUnderlyingContractCode(profile, expiration, instruments),
    [profile, expiration, instruments],
  );
  const { snapshot, dto, loaded, chain } = useLoadedChain(profile, expiration, ctpUnderlying);
  const loadedAt = snapshot.dataUpdatedAt;
  const underlyingContractCode = hasChain ? ctpUnderlying || (loaded?.underlyingContractCode ?? '') : '';

  const bus = useCtpMarketDataBus();
  const isFlowing = useCtpTradingState(hasLiveQuotes);
  const isLinked = useCtpSession().status === 'ready' && isFlowing;

  const quotesOf = useEffectEvent(
    ({ underlyingContractCode: code, optionContractCodes }: OptionChainModel) =>
      isLinked ? bus.getLatestMany([code, ...optionContractCodes]) : NO_TICKS,
  );
  useEffect(() => {
    if (loaded) chain.rebuild(loaded, loadedAt, quotesOf(loaded));
  }, [chain, loaded, loadedAt]);
  useEffect(() => {
    const model = chain.getSnapshot();
    if (isLinked && model) chain.takeTicks(quotesOf(model));
    else chain.loseExchange();
  }, [isLinked, chain]);

  const codes = useMemo(
    () =>
      hasChain
        ? [underlyingContractCode, ...(loaded?.optionContractCodes ?? NO_CODES)].filter(Boolean)
        : NO_CODES,
    [hasChain, underlyingContractCode, loaded],
  );
  useCtpMarketDataDemand(`option-chain:${widgetId}`, codes, true);
  // An empty batch tells that no quote of the exchange holds any longer.
  useCtpMarketDataBatch(codes, true, (batch) =>
    batch.size > 0 ? chain.takeTicks(batch) : chain.loseExchange(),
  );
  useServiceQuotes({ chain, profile, expiration, dto, hasRows: Boolean(loaded?.staticRows.length) });

  const { refetch } = snapshot;
  return {
    isError: snapshot.isError,
    isLoading: snapshot.isLoading,
    retry: () => void refetch(),
    marketDataDto: dto,
    source: chain,
    staticRows: loaded?.staticRows ?? NO_ROWS,
    underlyingContractCode,
  };
}
