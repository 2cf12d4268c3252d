import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { useElementSize } from '@/components/use-element-size';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { Strategy } from '@/strategy-core/strategy/strategy';
import type { StrategyItemRecord, StrategyRecord } from '@/strategy-core/strategy/strategy-dto';
import type { StrategyItem } from '@/strategy-core/strategy/strategy-item';
import type { WebStorageAdapter } from '../../../ground/window/web-storage';
import { useExpirationSelectorOptions } from '../../../shared/market-parts/symbol-header/use-expiration-selector-options';
import type { SessionViewMode } from '../../../shared/payoff/sessions/session-types';
import { type AddSelection, toAddedLeg } from './add-leg';
import { findKeptStrategy, keepStrategy, useKeptStrategies } from './kept-strategies';
import { tellOfLegsLeftOut } from './legs-left-out';
import { nameLeg } from './missing-legs';
import { createShareSnapshot, hasShareableLegs } from './share-snapshot';
import { useStrategyBuilderSession } from './use-strategy-builder-session';

export interface StrategyBuilderInputs {
  definitionId: number;
  productProfile: ProductProfile;
  /** YYYYMM */
  activeExpiration: string;
  initialStrategyDto?: StrategyRecord;
  /** The strategy is that of a saved trade. */
  isSavedTrade?: boolean;
  viewModeStorage?: WebStorageAdapter<SessionViewMode>;
}

/** The table's head, which takes no row of prices. */
const TABLE_HEAD_HEIGHT = 44;
/** Of the rows below it: more would not fit into the lowest view. */
const LEAST_ROWS_HEIGHT = 300;
/** While the chart is shown, the table has but a few cells to work out. */
const UNSEEN_TABLE_SIZE = 110;

/** One session with what its page needs beside it. */
export function useStrategyBuilder({
  definitionId,
  productProfile,
  activeExpiration,
  initialStrategyDto,
  isSavedTrade = false,
  viewModeStorage,
}: StrategyBuilderInputs) {
  const [contentRef, containerDimensions] = useElementSize<HTMLDivElement>();
  const [chartWidth, setChartWidth] = useState(100);
  const [viewMode, setViewMode] = useState(() => viewModeStorage?.get() ?? 'table');
  const { width = 0, height = 0 } = containerDimensions ?? {};
  const isTable = viewMode === 'table' && width > 0 && height > 0;
  const session = useStrategyBuilderSession({
    definitionId,
    productProfile,
    activeExpiration,
    initialStrategyDto,
    isSavedTrade,
    onLegsLeftOut: tellOfLegsLeftOut,
    tableWidth: isTable ? width : UNSEEN_TABLE_SIZE,
    tableHeight: isTable ? Math.max(height - TABLE_HEAD_HEIGHT, LEAST_ROWS_HEIGHT) : UNSEEN_TABLE_SIZE,
    viewMode,
    onViewModeChange(mode) {
      setViewMode(mode);
      viewModeStorage?.set(mode);
    },
  });
  const { currentStrategy, renderVersion, newLegExpiration } = session;
  const { handleAddOption: addLeg, dtoExpirationAvailability: availability } = session;

  useKeptStrategy({ productProfile, activeExpiration, definitionId, isSavedTrade, session });

  const restrictions = useMemo(
    () =>
      availability && {
        selectableValues: availability.selectable,
        disabledReasons: Object.fromEntries(availability.disabledReasons),
      },
    [availability],
  );
  const expirationOptions = useExpirationSelectorOptions(productProfile, restrictions);

  return {
    ...session,
    activeProfile: productProfile,
    activeExpiration,
    expirationOptions,
    contentRef,
    containerDimensions,
    /** In percent of the view. */
    chartWidth,
    setChartWidth,
    handleAddOption: useCallback((selection: AddSelection) => addLeg(toAddedLeg(selection)), [addLeg]),
    /** YYMM, where a new option would be of another month than the page. */
    newLegMonth:
      newLegExpiration && newLegExpiration !== activeExpiration ? formatYYMM(newLegExpiration) : undefined,
    // biome-ignore lint/correctness/useExhaustiveDependencies: the strategy changes under the same identity
    hasShareableLegs: useMemo(() => hasShareableLegs(currentStrategy), [currentStrategy, renderVersion]),
    buildShareSnapshot: () =>
      createShareSnapshot(currentStrategy, session.getStrategyName(), {
        productUnd: productProfile.productUnd,
        activeExpiration,
        definitionId,
      }),
  };
}

export type StrategyBuilder = ReturnType<typeof useStrategyBuilder>;

/** What is kept of a leg. A cost that nobody typed is left out: on the return it is the market's of then. */
const recordLeg = (item: StrategyItem): StrategyItemRecord => ({
  symbol: item.symbol,
  name: nameLeg(item),
  quantity: item.quantity,
  enabled: item.enabled,
  basis: item.isCustomPrice ? item.basis : undefined,
});

/** Keeps what is built from the first change of its legs on. */
function useKeptStrategy({
  productProfile,
  activeExpiration,
  definitionId,
  isSavedTrade,
  session: { currentStrategy, isInitialized, renderVersion },
}: Pick<StrategyBuilderInputs, 'productProfile' | 'activeExpiration' | 'definitionId' | 'isSavedTrade'> & {
  session: ReturnType<typeof useStrategyBuilderSession>;
}): void {
  const begun = useRef<{ of: Strategy; legs: string }>(undefined);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the strategy changes under the same identity
  useEffect(() => {
    // Its costs are those of then, and not to be had today.
    if (!currentStrategy || !isInitialized || isSavedTrade) return;
    const items = currentStrategy.items.map(recordLeg);
    const legs = JSON.stringify(items);
    if (begun.current?.of !== currentStrategy) begun.current = { of: currentStrategy, legs };
    const kept = findKeptStrategy(useKeptStrategies.getState(), productProfile, activeExpiration);
    const known = kept ? JSON.stringify(kept.strategy.items) : begun.current.legs;
    if (legs === known && (!kept || kept.month === activeExpiration)) return;
    const { symbol = '', isCashSecured } = currentStrategy;
    keepStrategy(productProfile, activeExpiration, {
      definitionId,
      strategy: { symbol, isCashSecured, items },
    });
  }, [
    currentStrategy,
    isInitialized,
    isSavedTrade,
    renderVersion,
    productProfile,
    activeExpiration,
    definitionId,
  ]);
}
