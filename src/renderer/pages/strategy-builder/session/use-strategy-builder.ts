import { useCallback, useEffect, useMemo, useState } from 'react';
import { useElementSize } from '@/components/use-element-size';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { StrategyRecord } from '@/strategy-core/strategy/strategy-dto';
import { useLocationKey } from '../../../ground/navigation/navigation';
import type { WebStorageAdapter } from '../../../ground/window/web-storage';
import { useExpirationSelectorOptions } from '../../../shared/market-parts/symbol-header/use-expiration-selector-options';
import type { SessionViewMode } from '../../../shared/payoff/sessions/session-types';
import { type AddSelection, toAddedLeg } from './add-leg';
import { dropLastStrategy, getLastStrategy, keepLastStrategy } from './last-strategy';
import { createShareSnapshot, hasShareableLegs } from './share-snapshot';
import { useStrategyBuilderSession } from './use-strategy-builder-session';

export interface StrategyBuilderInputs {
  definitionId: number;
  productProfile: ProductProfile;
  /** YYYYMM */
  activeExpiration: string;
  initialStrategyDto?: StrategyRecord;
  /** The strategy that was to be restored can't be: the template takes its place. */
  onRestoreFailed: () => void;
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
  onRestoreFailed,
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

  useKeptStrategy({ productProfile, activeExpiration, definitionId, session });
  const hasFailed =
    !session.isInitialized && session.marketDataDto !== undefined && session.error !== undefined;
  const isFailedReturn =
    hasFailed && initialStrategyDto && initialStrategyDto === getLastStrategy()?.strategy;
  useEffect(() => {
    if (!isFailedReturn) return;
    dropLastStrategy();
    onRestoreFailed();
  }, [isFailedReturn, onRestoreFailed]);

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

/** Keeps what is built for the user's return from another page. */
function useKeptStrategy({
  productProfile: { productUnd },
  activeExpiration,
  definitionId,
  session: { currentStrategy, isInitialized, renderVersion },
}: Pick<StrategyBuilderInputs, 'productProfile' | 'activeExpiration' | 'definitionId'> & {
  session: ReturnType<typeof useStrategyBuilderSession>;
}): void {
  const locationKey = useLocationKey();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the strategy changes under the same identity
  useEffect(() => {
    if (!currentStrategy || !isInitialized) return;
    keepLastStrategy(currentStrategy, { productUnd, activeExpiration, definitionId, locationKey });
  }, [
    currentStrategy,
    isInitialized,
    renderVersion,
    productUnd,
    activeExpiration,
    definitionId,
    locationKey,
  ]);
}
