import { expect, it } from 'vitest';
import { getInfoRateColumnOrder, getInfoRateHiddenColumnIds, otrStyle } from './info-rate-columns';
import { formatThresholdFailures, keyOf } from './threshold-rules';

it('warns by the ratio', () => {
  const levels = [0.49, 0.5, 0.79, 0.8].map((value) => otrStyle(value));
  expect(levels.map(({ color }) => color.slice(6, -1))).toEqual([
    'zent-green',
    'warning',
    'warning',
    'zent-red',
  ]);
  expect(levels.map(({ fontWeight }) => fontWeight)).toEqual([400, 600, 600, 600]);
});

it('keeps the state of an instrument first and visible', () => {
  const config = { columnOrder: ['otr', 'status'], hiddenColumnIds: ['status', 'product'] };
  expect(getInfoRateColumnOrder(config)[0]).toBe('status');
  expect(getInfoRateHiddenColumnIds(config)).toEqual(['product']);
});

it('tells rules apart by what they count, and tells of three failures at most', () => {
  expect(keyOf('DCE', 'm', 'order_count')).not.toBe(keyOf('DCE', 'm', 'cancel_count'));
  const failure = { kind: 'set', instrumentId: 'm2605', indicator: 'order_count', message: '超时' } as const;
  expect(formatThresholdFailures([failure])).toBe('[set] m2605/order_count: 超时');
  expect(formatThresholdFailures(Array(5).fill(failure)).split('；')).toHaveLength(3);
});
