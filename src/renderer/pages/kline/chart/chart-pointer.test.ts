// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest';
import type { ChartImp } from '@/charts/candlestick/chart';
import { pointedAt } from './chart-pointer';

afterEach(() => void vi.restoreAllMocks());

it.each([false, true])('offers no price to trade at while a drawing is placed (%s)', (isDrawing) => {
  vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect').mockReturnValue(new DOMRect(0, 0, 400, 200));
  const bar = { timestamp: 0 };
  const chart = {
    getDom: () => document.createElement('div'),
    getDataList: () => [bar],
    getChartStore: () => ({ isOverlayDrawing: () => isDrawing }),
    convertFromPixel: () => ({ dataIndex: 0, value: 3512.4 }),
    convertToPixel: () => ({ y: 90 }),
  } as unknown as ChartImp;
  const at = pointedAt(chart, document.createElement('div'), { clientX: 300, clientY: 88 }, 1);
  expect(at?.bar).toBe(bar);
  expect(at?.pick?.price).toBe(isDrawing ? undefined : 3512);
});
