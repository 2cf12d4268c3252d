import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { MARKET_METRIC_QUICK_FILTERS, type MarketMetricField, metricConfig } from './metric-fields';
import {
  createDefaultMarketMetricFilters,
  filterByMarketMetricFilters,
  formatMarketMetricRangeLabel,
  matchesMarketMetricFilters,
  toggleMarketMetricQuickFilter,
} from './metric-filters';
import { getRangeError } from './range-rules';

beforeEach(() => {
  vi.useFakeTimers({ now: Date.parse('2026-03-18T10:35:00+08:00') });
});
afterEach(() => {
  vi.useRealTimers();
});

it.each<[MarketMetricField, string, string, object, boolean]>([
  ['atmv_current', '20', '', { atmv_current: 20 }, true],
  ['atmv_current', '20', '', { atmv_current: null }, false],
  ['atmv_current', '-', '', { atmv_current: 20 }, false],
  ['atmv_percentile', '80', '', { atmv_percentile: 79.6 }, true],
  ['ctn', '2', '', { ctn: 0.02 }, true],
  ['ctn', '', '-2', { ctn: -0.0199 }, false],
  ['carry', '0', '', { carry: 0 }, true],
  ['remainingDays', '', '7', { expiry_date: '2026-03-10' }, true],
  ['remainingDays', '', '7', { expiry_date: '2026-03-27' }, false],
  ['remainingDays', '', '7', { expiry_date: null }, false],
])('%s from "%s" to "%s" for %o', (field, min, max, row, passes) => {
  const filters = { ...createDefaultMarketMetricFilters(), [field]: { min, max } };
  expect(matchesMarketMetricFilters(row, filters)).toBe(passes);
  expect(matchesMarketMetricFilters(row, createDefaultMarketMetricFilters())).toBe(true);
});

it('leaves the days out while a day is chosen', () => {
  const filters = { ...createDefaultMarketMetricFilters(), remainingDays: { min: '', max: '7' } };
  const rows = [{ expiry_date: '2026-06-10' }];
  expect(filterByMarketMetricFilters(rows, filters)).toEqual([]);
  expect(filterByMarketMetricFilters(rows, filters, { skipRemainingDays: true })).toEqual(rows);
});

it('lets one quick filter take the place of another on the same figure', () => {
  const [, high, low, premium] = MARKET_METRIC_QUICK_FILTERS as Required<typeof MARKET_METRIC_QUICK_FILTERS>;
  let filters = toggleMarketMetricQuickFilter(createDefaultMarketMetricFilters(), premium!);
  filters = toggleMarketMetricQuickFilter(toggleMarketMetricQuickFilter(filters, high!), low!);
  expect(filters.atmv_percentile).toEqual({ min: '', max: '20' });
  filters = toggleMarketMetricQuickFilter(filters, low!);
  expect(filters.atmv_percentile).toEqual({ min: '', max: '' });
  expect(filters.carry).toEqual({ min: '5', max: '' });
});

it.each<[MarketMetricField, string, string, string | null]>([
  ['atmv_current', '', '250', '不能大于 200'],
  ['atmv_1dchg', '-21', '', '不能小于 -20'],
  ['atmv_percentile', '1.5', '', '请输入整数'],
  ['atmv_percentile', '80.0', ' ', null],
  ['carry', '-', '', '请输入有效数字'],
  ['carry', '30', '20', '最小值不能大于最大值'],
  ['carry', '20', '20', null],
])('%s from "%s" to "%s": %s', (field, min, max, error) => {
  expect(getRangeError({ min, max }, metricConfig(field))).toBe(error);
});

it.each([
  ['atmv_current', '20', '', '平值隐波 ≥ 20'],
  ['atmv_percentile', '20', '80', '20% ≤ 隐波百分位 ≤ 80%'],
  ['remainingDays', '', '30', '剩余时间 ≤ 30天'],
] as const)('%s reads well', (field, min, max, label) => {
  expect(formatMarketMetricRangeLabel({ min, max }, metricConfig(field))).toBe(label);
});
