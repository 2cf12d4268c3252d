// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { CanvasChart } from '@/charts/canvas/canvas-chart';
import type { Columns } from '@/charts/canvas/contract';
import { createChartDesk } from '@/charts/canvas/testing/open-chart';
import { MINUTE_MS, shanghaiTime } from '@/shared-core/clock';
import { BarsOnChart } from './bars-on-chart';

const BARS = Array.from({ length: 300 }, (_, at) => ({
  time: shanghaiTime(2026, 3, 18, 21, 1) + at * MINUTE_MS,
  open: 100,
  high: 101,
  low: 99,
  close: 100,
}));

let desk: ReturnType<typeof createChartDesk>;
let chart: CanvasChart;
let view: BarsOnChart;
beforeEach(() => {
  desk = createChartDesk();
  chart = desk.open();
  view = new BarsOnChart(chart);
});
afterEach(() => {
  chart.destroy();
  desk.close();
});

/** So many have come, and of them so many are shown. */
function show(length: number, count = Number.POSITIVE_INFINITY, all = BARS) {
  const bars = all.slice(0, length);
  view.show({ key: 'M2609', bars, count, withVolume: true, withIv: false, ivColor: '#808080' });
  desk.runFrame();
  return chart.viewport.visibleLogicalRange;
}

it('keeps the whole day in view from its first minute on, or the part that the user has chosen', () => {
  for (let length = 1; length < 200; length++) show(length);
  const whole = show(200);
  expect([whole.from <= 0, whole.to >= 199]).toEqual([true, true]);
  chart.setVisibleLogicalRange({ from: 40, to: 80 });
  expect(show(201)).toEqual({ from: 40, to: 80 });
});

it('takes whoever looks at a part of the day along with the replay', () => {
  show(200);
  chart.setVisibleLogicalRange({ from: 140, to: 180 });
  expect(show(200, 170)).toEqual({ from: 140, to: 180 });
  const { from, to } = show(200, 60);
  expect([to - from, from < 59, to > 59]).toEqual([40, true, true]);
});

it('goes back to the latest bar after a replay, and on with it when older bars have changed, too', () => {
  show(200);
  chart.setVisibleLogicalRange({ from: 150, to: 202 });
  show(200, 60);
  expect(show(200)).toEqual({ from: 150, to: 202 });
  const corrected = BARS.with(190, { ...BARS[190]!, high: 102 });
  expect(show(210, undefined, corrected)).toEqual({ from: 160, to: 212 });
  chart.setVisibleLogicalRange({ from: 40, to: 80 });
  expect(show(220)).toEqual({ from: 40, to: 80 });
});

it('shows the prices of another day, wherever the axis was moved by hand', () => {
  show(200);
  chart.setPriceRange({ min: 10, max: 20 });
  show(201);
  expect(chart.getPriceRange().range).toEqual({ min: 10, max: 20 });
  show(201, undefined, BARS.slice(60));
  expect(chart.getPriceRange().range).toEqual({ min: 98.5, max: 101.5 });
});

it('works out each study once for a price, and draws nothing more two seconds later', async () => {
  const calculate = vi.fn(async (columns: Columns) => columns);
  const definition = { id: 'own', version: 1, inputs: ['close'], create: () => ({ calculate }) };
  chart.studies.register({ ...definition, plots: [{ id: 'line', kind: 'line', columns: ['close'] }] });
  chart.studies.add({ definitionId: 'own' });
  chart.applyOptions({ lastPrice: { animation: 'on-data-update' } });
  const now = vi.spyOn(performance, 'now').mockReturnValue(10_000);
  const take = async (bars: typeof BARS) => {
    calculate.mockClear();
    view.show({ key: 'M', bars, count: bars.length, withVolume: true, withIv: true, ivColor: '#808080' });
    await new Promise((resolve) => setImmediate(resolve));
    return calculate.mock.calls.length;
  };
  const day = BARS.slice(0, 200);
  const dearer = { ...day[199]!, close: 101 };
  expect([await take(day), await take(day.with(-1, dearer)), await take(BARS.slice(0, 201))]).toEqual([
    1, 1, 1,
  ]);

  // What an earlier file has left may have asked for a frame meanwhile.
  desk.runFrame();
  for (let frame = 0; frame < 3; frame++) expect(desk.runFrame()).toBe(1);
  now.mockReturnValue(12_000);
  desk.runFrame();
  expect(desk.runFrame()).toBe(0);
});
