/*
 * Lays a legend above the chart's container and a status layer over it. `useKlineChart` draws into
 * the container and reports back on two paths: snapshots go to the source that the caller hands
 * in, the bar under the pointer to one that is made here. The legend gets both sources, the status
 * only the snapshots.
 */
import { type ReactNode, useState } from 'react';
import { type KlineChartSettings, useKlineChart } from '../controller/use-kline-chart';
import { createValueSource } from '../controller/value-source';
import type { KlineBar } from '../loader/kline-series';
import { KlineChartLegend } from './KlineChartLegend';
import { KlineChartStatus } from './KlineChartStatus';
import type { SnapshotSource } from './kline-price';

interface Props extends KlineChartSettings {
  snapshotSource: SnapshotSource;
}

/** The bars of a series, under a line with the values of the one that is pointed at. */
export function KlineChart({ snapshotSource, ...settings }: Props): ReactNode {
  const { series, showAtmv } = settings;
  // State is used for its lazy start alone: one source lasts as long as the component, and
  // publishing a bar sets no state here.
  const [hovered] = useState(() => createValueSource<KlineBar | null>(null));
  const { containerRef, retry } = useKlineChart({
    ...settings,
    onSnapshot: snapshotSource.publish,
    onPointer: ({ bar }) => hovered.publish(bar),
  });
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      <KlineChartLegend {...{ hovered, series, showAtmv }} source={snapshotSource} />
      <div className="relative min-h-0 flex-1" onPointerLeave={() => hovered.publish(null)}>
        <div ref={containerRef} className="absolute inset-0" />
        <KlineChartStatus onRetry={retry} series={series} source={snapshotSource} />
      </div>
    </div>
  );
}
