import { useQuery } from '@tanstack/react-query';
import { useCallback, useLayoutEffect, useMemo, useState } from 'react';
import { marketQueries } from '@/http/market/market-queries';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { PriceFormat } from '@/strategy-core/format/price-format';
import { getSaveTradeSpec, getSeriesMonth } from '@/strategy-core/records/order-items';
import type { OutputType } from '@/strategy-core/strategy/output-type';
import { useSteadyHandler } from '@/ui/use-latest';
import type { SessionViewMode } from '../../../shared/payoff/sessions/session-types';
import { useSessionResult } from '../../../shared/payoff/sessions/use-session-result';
import { type BuilderInput, BuilderStrategySession } from './BuilderStrategySession';
import { createBuilderActions } from './builder-actions';
import { describeMissingLegs } from './missing-legs';
import { getMonthAvailability } from './month-availability';

interface Inputs extends Omit<BuilderInput, 'productProfile' | 'marketDataDto'> {
  productProfile?: ProductProfile | null;
  outputType?: OutputType;
  tableWidth?: number;
  tableHeight?: number;
  /** Imposed by the page. */
  viewMode?: SessionViewMode;
  onViewModeChange?: (mode: SessionViewMode) => void;
}

const NO_RANGE = { currentValue: 0, min: 0, max: 0 };
const DEFAULT_FORMAT = new PriceFormat();

/** The strategy of the builder page: its market, its results and everything that the user can do with it. */
export function useStrategyBuilderSession(inputs: Inputs) {
  const { productProfile, definitionId, activeExpiration, initialStrategyDto, viewMode, onViewModeChange } =
    inputs;
  const { isSavedTrade, onLegsLeftOut, outputType, tableWidth, tableHeight } = inputs;
  const [session] = useState(() => new BuilderStrategySession());
  const { shared } = session;
  const edits = useMemo(() => createBuilderActions(shared), [shared]);

  const product = productProfile?.productUnd ?? '';
  const market = useBuilderMarket(productProfile);
  const marketDataDto = market.data ?? undefined;

  const { state, helpers } = useSessionResult(shared);
  const { view, computed, runtime } = state;
  const { revision } = runtime;
  useLayoutEffect(() => shared.connect(), [shared]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: once a leg has gone that the newest data lack, they are taken over
  useLayoutEffect(() => {
    shared.setSurroundings({ activeProfile: productProfile, outputType, tableWidth, tableHeight });
    session.sync({
      productProfile,
      definitionId,
      activeExpiration,
      initialStrategyDto,
      isSavedTrade,
      onLegsLeftOut,
      marketDataDto,
    });
  }, [
    session,
    shared,
    productProfile,
    definitionId,
    activeExpiration,
    initialStrategyDto,
    isSavedTrade,
    onLegsLeftOut,
    marketDataDto,
    outputType,
    tableWidth,
    tableHeight,
    revision,
  ]);
  // After the strategy: one on another month or template begins with a view of its own.
  useLayoutEffect(() => {
    if (viewMode && viewMode !== view.mode) shared.actions.setView({ mode: viewMode });
  }, [shared, viewMode, view.mode]);

  const currentStrategy = helpers.getCurrentStrategy();
  const isInitialized = session.isInitializedFor({ productProfile, definitionId, activeExpiration });
  const availability = useMemo(
    () =>
      productProfile && marketDataDto
        ? getMonthAvailability(product, productProfile.availableExpirations, marketDataDto)
        : undefined,
    [product, productProfile, marketDataDto],
  );
  const { marketData } = session;
  /** A leg can move to these: the data on which the strategy stands have them. */
  const legMonths = useMemo(
    () =>
      productProfile && marketData
        ? getMonthAvailability(product, productProfile.availableExpirations, marketData).selectable
        : undefined,
    [product, productProfile, marketData],
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: the strategy changes under the same identity
  const missingLegs = useMemo(
    () =>
      isInitialized && currentStrategy && marketDataDto
        ? describeMissingLegs(currentStrategy, marketDataDto)
        : undefined,
    [isInitialized, currentStrategy, marketDataDto, revision],
  );
  const isEmpty = market.isSuccess && !market.data;
  const { refetch } = market;
  const handleModeChange = useSteadyHandler((mode: SessionViewMode) => {
    edits.handleModeChange(mode);
    onViewModeChange?.(mode);
  });

  return {
    ...edits,
    adapter: helpers,
    currentStrategy,
    isInitialized,
    /** Whatever is derived from the strategy depends on it. */
    renderVersion: revision,
    /** For the user; the strategy before a failure is still there. */
    error:
      (isInitialized ? undefined : runtime.error) ??
      (isEmpty ? '该月尚无数据，暂无法显示' : undefined) ??
      (market.isError ? '更新市场数据失败' : undefined) ??
      runtime.error,
    /** For the user: the strategy stands on older market data, since the newest lack a leg. */
    missingLegs,
    marketDataDto,
    dtoStatus: { isFetching: market.isFetching, isEmpty, error: market.error, refetch },
    dtoExpirationAvailability: availability,
    optionExpirationChoices:
      productProfile?.availableExpirations.filter(({ exp }) => !legMonths || legMonths.includes(exp)) ?? [],
    viewConfig: {
      mode: view.mode,
      outputType: view.outputType,
      impliedRange: view.range ?? computed.impliedRange ?? NO_RANGE,
      priceFormat: computed.underlyingPriceFormat ?? DEFAULT_FORMAT,
      optionDecimals: (computed.optionPriceFormat ?? DEFAULT_FORMAT).decimals,
      timelineIndex: view.timelineIndex,
    },
    strategyState: {
      underlyingPrice: computed.underlyingPrice,
      underlyingPreClose: computed.underlyingPreClose,
      settlementDate: computed.settlementDate,
      openItems: currentStrategy?.openItems ?? computed.openItems ?? [],
      strikeMaps: currentStrategy?.earliestSeries?.strikes ?? new Map<never, never>(),
      ivMultiplier: view.ivMultiplier,
      currentIv: computed.currentIv,
    },
    /** The month (YYYYMM) that a new leg lands in: the strategy's earliest, not always that of the page. */
    newLegExpiration:
      currentStrategy?.newLegSeries &&
      getSeriesMonth(currentStrategy.newLegSeries, productProfile?.availableExpirations ?? []),
    timelinePoints: computed.timelinePoints,
    tableData: computed.tableData,
    profitStats: computed.metrics,
    handleModeChange,
    getStrategyName: () => computed.strategyName ?? '',
    getSaveTradeData() {
      const strategy = helpers.getCurrentStrategy();
      if (!strategy || !productProfile) throw new Error('Strategy is not initialized');
      return getSaveTradeSpec(strategy, productProfile, activeExpiration);
    },
    /** Fetches the market anew; the strategy takes it over. Fails when that does. */
    refresh: useCallback(() => refetch({ throwOnError: true }), [refetch]),
  };
}

/** The market of all months. While another list of months loads, the data of the old one stay. */
function useBuilderMarket(profile: ProductProfile | null | undefined) {
  const product = profile?.productUnd ?? '';
  const query = marketQueries.dto(
    product,
    profile?.availableExpirations.map(({ exp }) => exp),
  );
  return useQuery({
    ...query,
    enabled: product !== '',
    placeholderData: (previous, previousQuery) =>
      previousQuery?.queryKey[2] === query.queryKey[2] ? previous : undefined,
  });
}
