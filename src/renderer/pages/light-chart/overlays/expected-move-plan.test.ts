import { expect, it } from 'vitest';
import { parseSessionConfig } from '@/shared-core/calendar/session-config';
import { formatTime } from '@/shared-core/clock';
import { moveText } from './expected-move-lines';
import { generateExpectedMovePlan, samplePoints } from './expected-move-plan';

const INPUTS = {
  lastBarTimeMs: Date.UTC(2026, 2, 16),
  lastPrice: 100,
  expectedMoveUp: 0.1,
  expectedMoveDown: -0.05,
  sessionConfig: parseSessionConfig('0900-1015,1030-1130,1330-1500'),
  holidays: new Set(['20260406']),
  expDate: '2026-03-20',
};
const round = (value: number) => Math.round(value * 100) / 100;

it('spreads the move over the trading days with the root of the time, and ends with the whole of it', () => {
  const { up, down } = generateExpectedMovePlan(INPUTS);
  expect(up.map(({ price }) => round(price))).toEqual([100, 105, 107.07, 108.66, 110]);
  expect(up.map(({ time }) => formatTime(time, 'MM-DD'))).toEqual([
    '03-16',
    '03-17',
    '03-18',
    '03-19',
    '03-20',
  ]);
  expect(down.at(-1)).toMatchObject({ price: 95, pct: -5 });
});

it.each([
  ['over a holiday', { lastBarTimeMs: Date.UTC(2026, 3, 3), expDate: '20260407' }, ['04-03', '04-07']],
  ['from a closed day', { lastBarTimeMs: Date.UTC(2026, 2, 21), expDate: '20260323' }, ['03-23']],
  ['on the day of expiry', { expDate: '20260316' }, ['03-16']],
])('places the days %s', (_name, changes, days) => {
  const { up } = generateExpectedMovePlan({ ...INPUTS, ...changes });
  expect(up.map(({ time }) => formatTime(time, 'MM-DD'))).toEqual(days);
  expect(up[0]).toMatchObject({ price: 100, pct: 0 });
});

it.each([
  [{ expectedMoveUp: 0 }, undefined],
  [{ expectedMoveDown: null }, undefined],
  [{ expectedMoveUp: Number.NaN }, '行情时点、价格或预期波动不是有效有限数值。'],
  [{ lastPrice: 0 }, '行情时点、价格或预期波动不是有效有限数值。'],
  [{ expDate: '2026/03/20' }, '到期日格式无效，需要 YYYYMMDD 或 YYYY-MM-DD。'],
  [{ expDate: '202603-20' }, '到期日格式无效，需要 YYYYMMDD 或 YYYY-MM-DD。'],
  [{ expDate: '20260230' }, '到期日不是实际存在的日历日期。'],
  [{ expDate: '20260315' }, '到期日早于最后一根行情的日期。'],
  [{ expDate: '20360324' }, '到期区间超过日频绘图上限 3660 天，未截断计算。'],
])('makes no plan of %o', (changes, unavailableReason) => {
  const plan = generateExpectedMovePlan({ ...INPUTS, ...changes });
  expect([plan.up, plan.down, plan.unavailableReason]).toEqual([[], [], unavailableReason]);
});

it('samples long spans evenly, with both ends', () => {
  const days = Array.from({ length: 300 }, (_, index) => index);
  const sampled = samplePoints(days, 125);
  expect([sampled[0], sampled.at(-1), new Set(sampled).size]).toEqual([0, 299, 125]);
});

it('names a move with its sign, unless nothing is left of it after rounding', () => {
  expect([4.24, -4.26, -0.04].map((pct) => moveText(3450, pct, 0))).toEqual([
    '3450 (+4.2%)',
    '3450 (-4.3%)',
    '3450 (0.0%)',
  ]);
});
