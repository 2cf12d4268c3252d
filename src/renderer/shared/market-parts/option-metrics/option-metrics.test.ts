import { expect, it, test } from 'vitest';
import { readOptionIndicators } from '@/shared-core/series/light-chart-header';
import { formatMetricValue, knownPercentile, toOptionMetrics, volatilityChange } from './option-metrics';

test.each([
  [1.256, '1.26'],
  ['37.6', '37.6'],
  ['0', '--'],
  ['abc', '--'],
  [undefined, '--'],
])('writes the figure %s as %s', (value, text) => {
  expect(formatMetricValue(value)).toBe(text);
});

test.each([
  [37.6, 15.2, 37.6],
  [0, 15.2, 0],
  ['0', '15.2', 0],
  [0, 0, null],
  [0, undefined, null],
  [undefined, 15.2, null],
])('knows the percentile %s of the figure %s as %s', (value, ranked, known) => {
  expect(knownPercentile(value, ranked)).toBe(known);
});

it.each([
  [{ atmv: 15.2, skew: 0.4, atmv_percentile: null, skew_percentile: null }, [null, null]],
  [{ atmv: 15.2, skew: 0.4, atmv_percentile: 0, skew_percentile: 12 }, [0, 12]],
])('tells options without a rank yet from those at their lowest: %j', (record, ranks) => {
  const { iv, skew, ivPercentile, skewPercentile } = toOptionMetrics(readOptionIndicators(record)!);
  expect([knownPercentile(ivPercentile, iv), knownPercentile(skewPercentile, skew)]).toEqual(ranks);
});

it('knows no change of a volatility that is missing on one of the two days', () => {
  expect(volatilityChange(toOptionMetrics({ atmv: 18.25, atmv_1d_pre: 17.75 }))).toBe(0.5);
  expect([
    volatilityChange({ iv: 0, iv_1d_pre: 17 }),
    volatilityChange({ iv: 17.5 }),
    volatilityChange({ iv: null, iv_1d_pre: 17 }),
    volatilityChange({ iv: 17.5, iv_1d_pre: '' }),
    volatilityChange(toOptionMetrics({ atmv: 17.5, atmv_1d_pre: 0 })),
  ]).toEqual([undefined, undefined, undefined, undefined, undefined]);
});
