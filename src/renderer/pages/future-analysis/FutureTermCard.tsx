/*
 * Draws the prices of a product's futures from month to month. The reply is grouped by expiry and
 * built into a bundle for the shared term structure chart. When there is no bundle, NoChart tells
 * an empty reply from one that is awaited or has failed.
 */
import type { UseQueryResult } from '@tanstack/react-query';
import { useMemo } from 'react';
import { NEAR_VIEW } from '@/components/charts/near-view-task';
import { FailedRefreshNotice } from '@/components/query-state/FailedRefreshNotice';
import type { FutureTermStructureReply } from '@/http/market/market-contract';
import { buildFutureDataByExpiry } from '../../shared/market-parts/term-structure/futures-data';
import { TermStructureContent } from '../../shared/market-parts/term-structure/TermStructureContent';
import { buildTermStructureBundle } from '../../shared/market-parts/term-structure/term-bundle';
import { AnalysisCard } from './AnalysisCard';
import { NoChart } from './NoChart';

interface Props {
  query: UseQueryResult<FutureTermStructureReply>;
  priceDecimals: number | undefined;
}

export function FutureTermCard({ query, priceDecimals }: Props) {
  // A refetch error means that earlier data is still here, so the notice stands above the old
  // chart instead of replacing it.
  const { data, isRefetchError, dataUpdatedAt, refetch } = query;
  // Rebuilt only for new data, so other renders hand the chart the same objects.
  const bundle = useMemo(() => {
    const months = buildFutureDataByExpiry(data);
    return Object.keys(months).length > 0 ? buildTermStructureBundle({}, months) : null;
  }, [data]);
  return (
    <AnalysisCard title="期货期限结构" note="(今日vs昨日)">
      {isRefetchError && <FailedRefreshNotice since={dataUpdatedAt} onRetry={refetch} />}
      {bundle ? (
        <div className="flex min-h-0 flex-1 p-2">
          <TermStructureContent
            {...bundle}
            kind="future"
            priceDecimals={priceDecimals}
            drawWithin={NEAR_VIEW}
          />
        </div>
      ) : (
        <NoChart query={query} emptyText="暂无期限结构数据" />
      )}
    </AnalysisCard>
  );
}
