import { expect, it } from 'vitest';
import type { PriceMode } from '@/ctp-trading/records/conditional-order';
import {
  compareConditionalOrderPrice,
  formatConditionalOrderStatus,
  formatConditionalOrderTime,
} from './conditional-order-state';

it.each([
  [{}, '已启动'],
  [{ enabled: false }, '未启动'],
  [{ status: 'TRIGGERED' }, '已发送'],
  [{ status: 'TRIGGERED', errorMsg: '资金不足' }, '触发失败'],
  [{ status: 'REJECTED', errorCode: '31' }, '触发失败'],
  [{ status: 'CANCELED' }, '已撤销'],
  [{ status: 'RECOVERY_REQUIRED' }, '待核对'],
  [{ status: 'TRIGGERED', recoveryRecheck: true as const }, '待核对'],
])('a stop order with %o reads %s', (fields, label) => {
  const state = formatConditionalOrderStatus({ status: 'WAITING', enabled: true, statusMsg: '', ...fields });
  expect(state.label).toBe(label);
});

it('sorts prices before those that follow the market', () => {
  const orders: { limitPrice: number; priceMode?: PriceMode }[] = [
    { limitPrice: 1, priceMode: 'mid' },
    { limitPrice: 3500 },
    { limitPrice: 9, priceMode: 'opponent' },
    { limitPrice: 3400 },
  ];
  const sorted = orders.toSorted(compareConditionalOrderPrice);
  expect(sorted.map(({ priceMode, limitPrice }) => priceMode ?? limitPrice)).toEqual([
    3400,
    3500,
    'opponent',
    'mid',
  ]);
});

it('writes times the same way, and leaves alone what is none', () => {
  expect(formatConditionalOrderTime('2024-05-06T21:03:07')).toBe('2024-05-06 21:03:07');
  expect(formatConditionalOrderTime('晚上')).toBe('晚上');
  expect(formatConditionalOrderTime('')).toBe('-');
});
