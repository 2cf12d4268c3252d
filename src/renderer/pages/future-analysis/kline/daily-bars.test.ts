import { describe, expect, it } from 'vitest';
import type { CandlePoint } from '@/shared-core/series/series-points';
import { type AtmvPair, atmvRangeOf, buildDailyBars, findNewBars, formatDate } from './daily-bars';
import { getLegendItems } from './legend';

const candle = (time: string, close: number, volume = 7) =>
  ({ time, open: 1, high: 9, low: 1, close, volume }) as CandlePoint;
const atmv: AtmvPair[] = [
  ['2026-03-17', 18.5],
  ['2026-03-18', 19],
];

describe('the days of a contract', () => {
  it('carry their volatility, and leave out what cannot be drawn', () => {
    const candles = [candle('2026-03-17', 5), candle('2026-03-18', Number.NaN), candle('no day', 5)];
    const bars = buildDailyBars(candles, atmv, false);
    expect(
      bars.map(({ timestamp, close, volume, atmv }) => [formatDate(timestamp), close, volume, atmv]),
    ).toEqual([['2026-03-17', 5, 7, 18.5]]);
    expect(buildDailyBars(candles, [], true)[0]).not.toHaveProperty('volume');
  });

  it('read in the decimals of their tick', () => {
    const [bar] = buildDailyBars([candle('2026-03-17', 108.105)], atmv, true);
    const texts = (decimals?: number) => getLegendItems(bar ?? null, decimals).map(({ value }) => value);
    expect(texts(3)).toEqual(['2026-03-17', '1.000', '9.000', '1.000', '108.105', '--', '18.50']);
    expect(getLegendItems(null).every(({ value }) => value === '--')).toBe(true);
  });
});

it.each([
  [[20, 20], { min: 19, max: 21 }],
  [[10, 20], { min: 9, max: 21 }],
  [[4], { min: 3.5, max: 4.5 }],
  [[], null],
])('spans the volatilities %j', (values, range) => {
  expect(atmvRangeOf(values.map((value) => ['2026-03-17', value]))).toEqual(range);
});

describe('after a refresh', () => {
  const days = (...closes: number[]) =>
    buildDailyBars(
      closes.map((close, index) => candle(`2026-03-${10 + index}`, close)),
      [],
      false,
    );
  it.each([
    ['the running day', days(1, 2, 3), days(1, 2, 4), [4]],
    ['the next day', days(1, 2, 3), days(1, 2, 4, 5), [4, 5]],
    ['a past day', days(1, 2, 3), days(1, 9, 3), undefined],
    ['fewer days', days(1, 2, 3), days(1, 2), undefined],
    ['the first days', days(), days(1, 2), undefined],
  ])('tells %s from another history', (_name, shown, next, closes) => {
    expect(findNewBars(shown, next)?.map(({ close }) => close)).toEqual(closes);
  });
});
