import { expect, it } from 'vitest';
import type { OverlayScope } from '@/charts/canvas/contract';
import { columnAt, findClosestPrice, placeColumns } from './heatmap-columns';
import { rangeFromEdgePrice } from './heatmap-range';
import { ProfitHeatmap } from './profit-heatmap';

const day = (date: number) => Date.UTC(2026, 3, date);
const slice = (date: number, profit: number) => ({
  time: { year: 2026, month: 4, day: date },
  timelineData: {
    '3400': { value: profit, percent: 0 },
    '3300.5': { value: -0.5, percent: 0 },
    '3200': { value: 0, percent: 0 },
  },
});
/** The 4th to the 6th are a holiday. */
const DAYS = [2, 3, 7, 8, 9, 10].map(day);

it('puts each sampled day on a trading day, up to the next one that is sampled', () => {
  const columns = placeColumns([slice(2, 10), slice(5, 20), slice(7, 30), slice(9, 0.4)], DAYS);
  expect(columns.map(({ time, scale }) => [time, scale])).toEqual([
    [day(2), 10],
    [day(7), 30],
    [day(9), 1],
  ]);
  expect(columns[0]!.levels.map(({ price }) => price)).toEqual([3200, 3300.5, 3400]);
  expect([1, 3, 8, 9, 10].map((date) => columnAt(columns, day(date))?.time)).toEqual([
    undefined,
    day(2),
    day(7),
    day(9),
    undefined,
  ]);
});

it('leaves out what nobody can tell', () => {
  const [column] = placeColumns([slice(2, Number.NaN)], DAYS);
  expect([column!.scale, column!.levels.at(-1)]).toEqual([1, { price: 3400, cell: undefined }]);
});

it.each([
  [3200, 3200],
  [3400, 3400],
  [3349, 3300.5],
  [3350.25, 3300.5],
  [3351, 3400],
  [3199, undefined],
  [3401, undefined],
])('reads the price %d at the level %s', (price, level) => {
  const [column] = placeColumns([slice(2, 10)], DAYS);
  expect(findClosestPrice(price, column!)?.price).toBe(level);
});

it.each([
  ['above', 3450, 0.15],
  ['below', 2700, 0.1],
  ['beyond the bounds', 9000, 0.5],
  ['hardly moved', 3150.1, undefined],
])('takes the range from an edge %s', (_name, price, share) => {
  const range = { currentValue: 0.05, min: 0.01, max: 0.5 };
  expect(rangeFromEdgePrice(price, 3000, range)?.currentValue).toBe(share);
});

it('paints profits and losses in their own colours, each at its price', () => {
  const painted: [color: string, bottom: number][] = [];
  const context = {
    getTransform: () => ({ a: 1, e: 0, f: 0 }),
    fillStyle: '',
    fillRect(_x: number, y: number, _width: number, height: number) {
      painted.push([this.fillStyle, -(y + height)]);
    },
    ...Object.fromEntries(['save', 'restore', 'beginPath', 'rect', 'clip'].map((name) => [name, () => {}])),
  };
  const theme = { series: { up: { body: 'profit' }, down: { body: 'loss' } } };
  const places = { timeToCoordinate: () => 0, priceToCoordinate: (price: number) => -price };
  const scope = { context, theme, width: 100, barSpacing: 10, ...places } as unknown as OverlayScope;
  const cell = (value: number) => ({ value, percent: 0 });
  const timelineData = { 3200: cell(-8), 3300: cell(6), 3400: cell(6) };
  const map = new ProfitHeatmap();
  map.show(placeColumns([{ ...slice(2, 0), timelineData }], DAYS));
  map.primitive.draw?.(scope);
  expect(painted).toEqual([
    ['loss', 3200],
    ['profit', 3300],
  ]);
});
