import { useEffect, useState, useSyncExternalStore } from 'react';
import { ChartLoading } from '@/components/query-state/Loading';
import { SECOND_MS } from '@/shared-core/clock';
import { Button } from '@/ui/Button';
import { KlineChartStatus } from '../../../shared/candles/view/KlineChartStatus';
import type { ChartWidget } from '../chart/chart-widget';

/** Nobody waits longer for a chart. */
const CHART_READY_TIMEOUT = 15 * SECOND_MS;

/** Lies over the chart while its bars are on their way, or can't be had. */
export function ChartState({ widget }: { widget: ChartWidget }) {
  const { series, snapshots, retry } = widget;
  const shown = useSyncExternalStore(series.subscribe, series.getSnapshot);
  const isLoading = useSyncExternalStore(snapshots.subscribe, () => {
    const snapshot = snapshots.getSnapshot();
    return snapshot?.input !== shown || snapshot.loading;
  });
  if (isLoading) return <Waiting key={shown.ticker} onRetry={retry} />;
  return <KlineChartStatus series={shown} source={snapshots} onRetry={retry} />;
}

function Waiting({ onRetry }: { onRetry: () => void }) {
  const [isLate, setIsLate] = useState(false);
  useEffect(() => {
    if (isLate) return;
    const timer = setTimeout(() => setIsLate(true), CHART_READY_TIMEOUT);
    return () => clearTimeout(timer);
  }, [isLate]);
  if (!isLate) return <ChartLoading />;
  return (
    <ChartFailure
      message="图表长时间没有数据"
      onRetry={() => {
        setIsLate(false);
        onRetry();
      }}
    />
  );
}

export const ChartFailure = ({ message, onRetry }: { message: string; onRetry: () => void }) => (
  <div
    role="alert"
    className="absolute inset-0 z-20 flex flex-col items-center justify-center gap-2 bg-card text-center"
  >
    <p className="text-destructive">图表初始化失败</p>
    <p className="text-muted-foreground">{message}</p>
    <Button size="xs" variant="outline" onClick={onRetry}>
      重试
    </Button>
  </div>
);
