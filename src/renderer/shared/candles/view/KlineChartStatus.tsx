import { useCallback, useSyncExternalStore } from 'react';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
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
    return (
      <div
        role="alert"
        className={cn(
          'absolute inset-x-0 top-0 z-20 flex items-center justify-center gap-3 bg-card p-2 text-destructive',
          // Bars that were loaded before stay in sight.
          hasBars ? 'border-b' : 'bottom-0 flex-col',
        )}
      >
        <span className="text-center wrap-anywhere">{error}</span>
        <Button size="xs" variant="outline" onClick={onRetry}>
          重试
        </Button>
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
