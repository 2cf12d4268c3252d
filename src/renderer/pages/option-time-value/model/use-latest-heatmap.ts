import { useState } from 'react';
import type { TimeValueHeatmap, TimeValueRange } from '@/http/time-value/time-value-api';

interface Latest {
  readonly range: TimeValueRange;
  readonly heatmap: TimeValueHeatmap;
  /** The newest snapshot that any metric has come from. */
  readonly snapshot: TimeValueHeatmap['meta'];
  readonly loadedAt: number;
}

/**
 * The months and totals that the page shows. Another metric changes neither: they stay while it is loaded, and never go
 * back to the older snapshot of one that was loaded before.
 */
export function useLatestHeatmap(
  heatmap: TimeValueHeatmap | undefined,
  range: TimeValueRange,
  loadedAt: number,
): Partial<Latest> & Pick<Latest, 'loadedAt'> {
  const [latest, setLatest] = useState<Latest>();
  const isKnown = latest?.heatmap === heatmap && latest?.range === range && latest.loadedAt >= loadedAt;
  if (heatmap && !isKnown) {
    const isNewer = !latest || latest.snapshot.generated_at < heatmap.meta.generated_at;
    setLatest({
      range,
      heatmap,
      snapshot: isNewer ? heatmap.meta : latest.snapshot,
      loadedAt: Math.max(latest?.loadedAt ?? 0, loadedAt),
    });
  }
  return latest?.range === range ? latest : { loadedAt: 0 };
}
