/*
 * Checks the month selector's options and the formatting of option figures with small inputs made
 * in place, mainly where data is missing.
 */
import { expect, it, test } from 'vitest';
import {
  formatMetricPercentile,
  formatMetricValue,
  toOptionMetrics,
  volatilityChange,
} from '../option-metrics/option-metrics';
import { buildExpirationSelectorOptions } from './expiration-selector-options';

it('offers the months that have data, and says why not the others', () => {
  // Months come as numbers and as text, and one is no month at all, which must keep its own name
  // as label.
  const options = buildExpirationSelectorOptions({
    expirations: [
      { exp: 202705, expDate: '20270415' },
      { exp: '202707', expDate: '20200615' },
      { exp: 'LEAPS', expDate: '' },
    ],
    frontMonthExp: 202705,
    remaining: 'full',
    selectableValues: [202705],
    disabledReasons: { LEAPS: '未上市' },
  });
  expect(options.map(({ monthLabel, isFrontMonth }) => [monthLabel, isFrontMonth])).toEqual([
    ['2705', true],
    ['2707', false],
    ['LEAPS', false],
  ]);
  // A reason given for a month wins over the general one for months that cannot be selected.
  expect(options.map(({ disabled, disabledReason }) => disabled && disabledReason)).toEqual([
    false,
    '该月份暂无数据',
    '未上市',
  ]);
  // Its last day is long past, so the result does not depend on when the test runs.
  expect(options[1]?.remainingLabel).toBe('已过期');
});

// A figure of 0 counts as missing, just like text that is no number.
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
  // Missing may mean 0, left out or null, and none of them may yield a change.
  expect([
    volatilityChange({ iv: 0, iv_1d_pre: 17 }),
    volatilityChange({ iv: 17.5 }),
    volatilityChange({ iv: null, iv_1d_pre: 17 }),
  ]).toEqual([undefined, undefined, undefined]);
});
