import { expect, it, test } from 'vitest';
import {
  formatMetricPercentile,
  formatMetricValue,
  toOptionMetrics,
  volatilityChange,
} from './option-metrics';

test.each([
  [1.256, '1.26', '1%'],
  ['37.6', '37.6', '38%'],
  ['0', '--', '--'],
  ['abc', '--', '--'],
  [undefined, '--', '--'],
])('writes the figure %s as %s and %s', (value, text, percentile) => {
  expect([formatMetricValue(value), formatMetricPercentile(value)]).toEqual([text, percentile]);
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
