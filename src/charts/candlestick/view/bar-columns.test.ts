import { expect, test } from 'vitest';
import { DevicePixels } from '@/charts/surface/device-pixels';
import type { YAxis } from '../axis/axis-contract';
import type { Bar } from '../bar';
import type { ChartStore } from '../contract';
import { drawBarColumns } from './bar-columns';

test('bars narrower than a pixel stand right of an axis at the left, as on the screen so in a picture', () => {
  const columns: number[] = [];
  const ctx = {
    getTransform: () => ({ a: 1, e: 64, f: 0 }),
    fillRect: (x: number) => columns.push(x),
  } as unknown as CanvasRenderingContext2D;
  const bar: Bar = { timestamp: 0, open: 1, high: 2, low: 0, close: 1 };
  const store = {
    getDataList: () => [bar, bar, bar, bar],
    getVisibleRange: () => ({ from: 0, to: 4, realFrom: 0, realTo: 4 }),
    getBarSpace: () => ({ bar: 0.5, gapBar: 1, halfGapBar: 0 }),
    dataIndexToCoordinate: (index: number) => (index + 0.5) / 2,
  } as unknown as ChartStore;
  const yAxis = { toPixels: () => (value: number) => value } as unknown as YAxis;
  const paint = { color: 'red', borderColor: 'red', wickColor: 'red' };
  drawBarColumns(ctx, store, yAxis, new DevicePixels(ctx), () => paint);
  expect(columns).toEqual([64, 65]);
});
