/*
 * Decides what covers the chart: a loading sign, a failure after too long a wait, or the status of
 * the loaded series. It compares the wanted series with the one the latest snapshot was made for,
 * and passes the widget's retry on to whichever part is shown.
 */
import { useEffect, useState, useSyncExternalStore } from 'react';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { ChartLoading } from '@/components/query-state/Loading';
import { SECOND_MS } from '@/shared-core/clock';
import { KlineChartStatus } from '../../../shared/candles/view/KlineChartStatus';
import type { ChartWidget } from '../chart/chart-widget';

/** Nobody waits longer for a chart. */
const CHART_READY_TIMEOUT = 15 * SECOND_MS;

/** Lies over the chart while its bars are on their way, or can't be had. */
export function ChartState({ widget }: { widget: ChartWidget }) {
  const { series, snapshots, retry } = widget;
  const shown = useSyncExternalStore(series.subscribe, series.getSnapshot);
  // No snapshot, a snapshot made for another series, and one still loading all count as loading.
  // After a switch of contract the old snapshot's input differs from shown, so old bars don't pass
  // for new ones. The result is a plain boolean, so the component renders again only when it
  // flips.
  const isLoading = useSyncExternalStore(snapshots.subscribe, () => {
    const snapshot = snapshots.getSnapshot();
    return snapshot?.input !== shown || snapshot.loading;
  });
  // The key starts the wait afresh for another ticker, so a slow contract doesn't use up the next
  // one's time.
  if (isLoading) return <Waiting key={shown.ticker} onRetry={retry} />;
  return <KlineChartStatus series={shown} source={snapshots} onRetry={retry} />;
}

function Waiting({ onRetry }: { onRetry: () => void }) {
  const [isLate, setIsLate] = useState(false);
  // Runs again when a retry sets isLate back to false, which gives the new attempt its full 15
  // seconds. The cleanup stops the timer if the bars arrive first.
  useEffect(() => {
    if (isLate) return;
    const timer = setTimeout(() => setIsLate(true), CHART_READY_TIMEOUT);
    return () => clearTimeout(timer);
  }, [isLate]);
  if (!isLate) return <ChartLoading />;
  return (
    <ChartFailure
      error="图表长时间没有数据"
      onRetry={() => {
        // Brings the loading sign back and, through the effect, restarts the timer.
        setIsLate(false);
        onRetry();
      }}
    />
  );
}

export const ChartFailure = ({ error, onRetry }: { error: unknown; onRetry: () => void }) => (
  <div className="absolute inset-0 z-20 flex bg-card">
    <LoadFailed title="图表初始化失败" error={error} onRetry={onRetry} />
  </div>
);
