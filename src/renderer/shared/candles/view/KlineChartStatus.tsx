import { useCallback, useSyncExternalStore } from 'react';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { RetryNotice } from '@/components/query-state/RetryNotice';
import type { KlineSeries } from '../loader/kline-series';
import type { SnapshotSource } from '../values/kline-price';

interface Props {
  onRetry: () => void;
  series: KlineSeries;
  source: SnapshotSource;
}

/** Lies over the chart while it has nothing to show, or can't be trusted. */
export function KlineChartStatus({ onRetry, series, source }: Props) {
  const read = useCallback(() => {
    const snapshot = source.getSnapshot();
    return snapshot?.input === series && !snapshot.loading ? snapshot : null;
  }, [series, source]);
  const error = useSyncExternalStore(source.subscribe, () => read()?.error ?? null);
  const hasBars = useSyncExternalStore(source.subscribe, () => read()?.bar !== null);
  if (error !== null) {
    // Bars that were loaded before stay in sight.
    if (hasBars) {
      return (
        <RetryNotice onRetry={onRetry} className="absolute inset-x-2 top-2 z-20 m-0 bg-card">
          {error}
        </RetryNotice>
      );
    }
    return (
      <div className="absolute inset-0 z-20 flex bg-card">
        <LoadFailed title={error} onRetry={onRetry} />
      </div>
    );
  }
  if (hasBars) return null;
  return (
    <div className="absolute inset-0 z-20 flex items-center justify-center bg-card">
      <EmptyDataState variant="inline" title="暂无数据" />
    </div>
  );
}
