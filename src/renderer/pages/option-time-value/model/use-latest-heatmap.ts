import { useState } from 'react';
import type { TimeValueHeatmap, TimeValueMetric, TimeValueRange } from '@/http/time-value/time-value-api';

interface Latest {
  readonly range: TimeValueRange;
  readonly metric: TimeValueMetric;
  readonly heatmap: TimeValueHeatmap;
  /** The newest snapshot that any metric has come from. */
  readonly snapshot: TimeValueHeatmap['meta'];
  readonly loadedAt: number;
}

/**
 * The months and totals that the page shows. Another metric changes neither: they stay while it is loaded, and never go
 * back to the older snapshot of one that was loaded before. Those of another range stay until its own have come.
 */
export function useLatestHeatmap(
  heatmap: TimeValueHeatmap | undefined,
  { range, metric }: Pick<Latest, 'range' | 'metric'>,
  loadedAt: number,
): Partial<Latest> & Pick<Latest, 'loadedAt'> {
  const [latest, setLatest] = useState<Latest>();
  const isKnown = latest?.heatmap === heatmap && latest?.range === range && latest.loadedAt >= loadedAt;
  if (heatmap && !isKnown) {
    const isNewer = !latest || latest.loadedAt <= loadedAt;
    setLatest({
      range,
      metric,
      heatmap,
      snapshot: isNewer ? heatmap.meta : latest.snapshot,
      loadedAt: Math.max(latest?.loadedAt ?? 0, loadedAt),
    });
  }
  return latest ?? { loadedAt: 0 };
}
