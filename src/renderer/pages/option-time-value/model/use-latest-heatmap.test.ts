// @vitest-environment happy-dom
import { renderHook } from '@testing-library/react';
import { expect, it } from 'vitest';
import type { TimeValueHeatmap, TimeValueMetric } from '@/http/time-value/time-value-api';
import { useLatestHeatmap } from './use-latest-heatmap';

it('reads months from the snapshot that was loaded last, whatever else the service says of it', () => {
  const range = { cp: 'all', scope: 'all' } as const;
  const of = (metric: TimeValueMetric, snapshot_id: string, at: number) => ({
    ...{ metric, at },
    heatmap: { points: [], meta: { snapshot_id } } as unknown as TimeValueHeatmap,
  });
  const { result, rerender } = renderHook(
    ({ heatmap, metric, at }) => useLatestHeatmap(heatmap, { range, metric }, at).snapshot?.snapshot_id,
    { initialProps: of('decay_1h_pct', '10:35', 1) },
  );
  expect(result.current).toBe('10:35');
  rerender(of('decay_1h_pct', '10:36', 2));
  expect(result.current).toBe('10:36');
  // Another metric, as it was loaded before.
  rerender(of('time_value_cny', '10:34', 0));
  expect(result.current).toBe('10:36');
});
