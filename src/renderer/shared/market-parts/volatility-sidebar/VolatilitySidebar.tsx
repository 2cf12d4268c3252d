/*
 * Loads the volatility and futures data of one product, turns both into a view model and draws
 * that, or else a loading or failure state. The same reload serves the refresh control and whoever
 * holds `refreshRef`, while the retry buttons use a variant that does not reject.
 */
import { type RefObject, useCallback, useEffect, useMemo } from 'react';
import { FailedRefreshNotice } from '@/components/query-state/FailedRefreshNotice';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { cn } from '@/ui/cn';
import { MarketRefreshControl } from '../refresh/MarketRefreshControl';
import { useVolatilityData } from '../smile/use-volatility-data';
import { buildFutureDataByExpiry } from '../term-structure/futures-data';
import { createVolatilityViewModel } from '../volatility-view-model';
import { MonthPictures } from './MonthPictures';

interface Props {
  activeProfile: ProductProfile;
  /** The month on the page. */
  activeExpiration?: string;
  /** The container scrolls, and its page shows the chart to which the cards would lead. */
  isEmbedded?: boolean;
  showRefreshControl?: boolean;
  /** Holds what loads the data anew while the sidebar is shown. */
  refreshRef?: RefObject<(() => Promise<void>) | null>;
}

/** A product's volatilities beside its chart. */
export function VolatilitySidebar(props: Props) {
  const {
    activeProfile,
    activeExpiration,
    isEmbedded = false,
    showRefreshControl = true,
    refreshRef,
  } = props;
  const { volatilityData, futureData, isError, outdatedSince, refetch } = useVolatilityData(
    activeProfile.productUnd,
  );
  // Rejects on failure, so that callers can tell a failed refresh from a finished one; the stable
  // identity keeps the effect below from running on each render.
  const reload = useCallback(() => refetch({ throwOnError: true }), [refetch]);
  useEffect(() => {
    if (!refreshRef) return;
    refreshRef.current = reload;
    return () => {
      // Another owner may have put its own function into the ref in the meantime; clearing it
      // blindly would take that away.
      if (refreshRef.current === reload) refreshRef.current = null;
    };
  }, [refreshRef, reload]);

  // Stays falsy until both data sets are there. The charts are rebuilt when the profile object
  // changes identity, even if its contents are equal.
  const viewModel = useMemo(
    () =>
      volatilityData &&
      futureData &&
      createVolatilityViewModel(volatilityData, buildFutureDataByExpiry(futureData), {
        activeExpiry: activeExpiration,
        expirations: activeProfile.availableExpirations,
      }),
    [volatilityData, futureData, activeExpiration, activeProfile],
  );
  // Nobody awaits this promise, so it is called without `throwOnError`; a failure shows through
  // the query state instead.
  const retry = () => void refetch();
  const content = () => {
    // Checked before the error, so that data already loaded stays on screen when a later refresh
    // fails; the notice above then tells since when it is outdated.
    if (viewModel)
      return (
        <MonthPictures
          activeProfile={activeProfile}
          activeExpiration={activeExpiration}
          isEmbedded={isEmbedded}
          viewModel={viewModel}
        />
      );
    if (!isError) return <Loading text="加载波动率" />;
    return <LoadFailed title="波动率数据加载失败" onRetry={retry} />;
  };
  return (
    <div
      className={cn(
        'grid auto-rows-max grid-cols-1 gap-2',
        !isEmbedded && 'h-full overflow-x-hidden overflow-y-auto',
      )}
    >
      {showRefreshControl && <MarketRefreshControl profile={activeProfile} onRefresh={reload} />}
      {viewModel && outdatedSince !== null && (
        <FailedRefreshNotice text="数据刷新失败，" since={outdatedSince} onRetry={retry} />
      )}
      {content()}
    </div>
  );
}
