import { expect, test } from 'vitest';
import { shanghaiTime } from '@/shared-core/clock';
import { readChartIndicators, readIndicatorParams } from './chart-indicators';
import { getChartQueryRange, getChartResolution, getCompatibleChartFreq } from './chart-periods';
import {
  readChartFreq,
  readChartMode,
  readChartWindow,
  readFavoriteChartFreqs,
  readShowAtmv,
} from './chart-settings';
import { optionSeriesExpiration, resolvePriceTicker, selectionLabel } from './series-names';

test.each([
  [readChartWindow('2D'), '1D'],
  [readChartWindow('YTD'), 'YTD'],
  [readChartFreq(undefined), '1m'],
  [readChartMode('pie'), 'candlestick'],
  [readFavoriteChartFreqs(['1D', 'x', '1m', '1m']), ['1m', '1D']],
  [readShowAtmv('false'), true],
  [readShowAtmv(false), false],
  [readChartIndicators(['RSI', 'MA', 'nothing']), ['MA', 'RSI']],
  [
    readIndicatorParams({ MA: [5, 0], EMA: [], RSI: 'x', BOLL: [20, 2], other: [1] }),
    { EMA: [], BOLL: [20, 2] },
  ],
  [readIndicatorParams(Object.create({ MA: [5] })), {}],
  [getCompatibleChartFreq('3M', '5m'), '1D'],
  [getCompatibleChartFreq('1W', '5m'), '5m'],
  [getChartResolution('1h'), '60'],
])('reads %j as %j', (read, expected) => expect(read).toEqual(expected));

test.each([
  ['1D', [2026, 3, 30, 10, 5]],
  ['1W', [2026, 3, 24, 10, 5]],
  ['1M', [2026, 2, 28, 10, 5]],
  ['3M', [2025, 12, 31, 10, 5]],
  ['YTD', [2026, 1, 1]],
  ['1Y', [2025, 3, 31, 10, 5]],
] as const)('the window %s begins at %j', (window, from) => {
  const now = shanghaiTime(2026, 3, 31, 10, 5);
  const [year, month, day, hour, minute] = from as readonly number[];
  const start = shanghaiTime(year!, month!, day!, hour, minute);
  expect(getChartQueryRange(window, now)).toEqual({ from: start / 1000, to: now / 1000 });
});

const meal = { isOption: true, productOpt: '', productUnd: 'm', exp: '202509' };
test.each([
  [{ ...meal, isOption: false, instrumentId: 'm2509' }, 'm202509'],
  [{ ...meal, isOption: false, instrumentId: 'm2509', exp: '2509' }, 'm202509'],
  [{ ...meal, isOption: false, instrumentId: '', exp: '' }, ''],
  [{ ...meal, instrumentId: 'm2509-c-3000' }, 'M2509C3000'],
  [{ ...meal, instrumentId: 'SR509P5800', productUnd: 'SR' }, 'SR2509P5800'],
  [{ ...meal, instrumentId: 'IO2509-C-4000', productUnd: 'IF' }, 'IO2509C4000'],
  [{ ...meal, instrumentId: 'm2509' }, ''],
  [{ ...meal, instrumentId: 'm2509-MS-C-3000' }, ''],
])('%j has the ticker %s', (input, ticker) => expect(resolvePriceTicker(input)).toBe(ticker));

test('an option names its month and its series', () => {
  const profile = { availableExpirations: [{ exp: '202509', expDate: '' }], productAlias: '豆粕' };
  expect(optionSeriesExpiration(' m2509-C-3000 ', profile)).toBe('202509');
  expect(optionSeriesExpiration('m2513-C-3000', profile)).toBe('');
  expect(optionSeriesExpiration('m2509', profile)).toBe('');
  expect(selectionLabel(profile, '202509', 'm2509-C-3000')).toBe('豆粕 2509购3000');
  expect(selectionLabel(profile, '202509', 'm2509-MS-C-3000')).toBe('豆粕 m2509-MS-C-3000');
  expect(selectionLabel(profile, '202509', 'm2509')).toBe('豆粕 2509');
});
