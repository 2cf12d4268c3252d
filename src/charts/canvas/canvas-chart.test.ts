// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { PricedBar } from './contract';
import { createChartDesk } from './testing/open-chart';

const MINUTE = 60_000;
const START = Date.UTC(2026, 2, 2, 1, 1);
const bar = (at: number, close = 100 + (at % 7)): PricedBar => ({
  time: START + at * MINUTE,
  open: 100,
  high: Math.max(100, close) + 1,
  low: Math.min(100, close) - 1,
  close,
  volume: 10 + at,
});
const BARS = Array.from({ length: 60 }, (_, at) => bar(at));

let desk: ReturnType<typeof createChartDesk>;
beforeEach(() => {
  desk = createChartDesk();
});
afterEach(() => {
  expect(desk.errors).toEqual([]);
  desk.close();
});

test('draws bars, and asks for no frame afterwards', () => {
  const chart = desk.open();
  chart.setData(BARS);
  expect(desk.runFrame()).toBe(1);
  expect(desk.paintedOn(chart, 'series').filter(([name]) => name === 'fillRect').length).toBeGreaterThan(100);
  expect(desk.runFrame()).toBe(0);
});
