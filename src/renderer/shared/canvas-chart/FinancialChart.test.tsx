// @vitest-environment happy-dom
import { render } from '@testing-library/react';
import { createRef } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type {
  FinancialCanvasChart,
  FinancialChartOptions,
} from '@/charts/canvas/financial/financial-canvas-chart';
import { COLORS, createChartDesk } from '@/charts/canvas/testing/open-chart';
import { FinancialChart } from './FinancialChart';

const OPTIONS: FinancialChartOptions = {
  symbol: 'm2605',
  timeScale: { mode: 'logical' },
  theme: { colors: COLORS },
};
const BARS = [{ time: Date.UTC(2026, 2, 2), open: 1, high: 2, low: 1, close: 2 }];

let desk: ReturnType<typeof createChartDesk>;
beforeEach(() => {
  desk = createChartDesk();
});
afterEach(() => desk.close());

test('one chart lives through all changes but those of its structure; the handle outlives it', () => {
  const handle = createRef<FinancialCanvasChart>();
  const [ready, destroyed] = [vi.fn(), vi.fn()];
  const show = (options: Partial<FinancialChartOptions>) => (
    <FinancialChart
      ref={handle}
      options={{ ...OPTIONS, ...options }}
      initialData={BARS}
      // Another function each time.
      onReady={(chart) => ready(chart)}
      onDestroy={destroyed}
    />
  );
  const { rerender, unmount } = render(show({}));
  const first = handle.current!;
  rerender(show({ title: '豆粕', seriesType: 'line', priceScale: undefined }));
  expect(ready).toHaveBeenCalledTimes(1);
  expect(first.legendItems()).toMatchObject([{ name: '豆粕', close: 2 }]);

  rerender(show({ symbol: 'au2606' }));
  expect([ready.mock.calls.length, destroyed.mock.calls.length]).toEqual([2, 1]);
  expect(handle.current).toBe(first);
  expect(first.symbol).toBe('au2606');

  unmount();
  expect(destroyed).toHaveBeenCalledTimes(2);
  expect([first.getAutoScale(), first.legendItems(), first.applyCandleDelta([], BARS)]).toEqual([
    true,
    [],
    'noop',
  ]);
  expect(first.subscribePaint(() => {})()).toBeUndefined();
  expect('then' in first ? first.then : undefined).toBeUndefined();
  expect(desk.errors).toEqual([]);
});
