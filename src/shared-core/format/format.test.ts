import { describe, expect, it } from 'vitest';
import {
  calculateChangePercentageWithPercent,
  clamp,
  formatCurrencyAmount,
  formatNumber,
  formatNumberWithChineseUnit,
  formatNumberWithSign,
  formatPercentageValue,
  roundNumber,
  toFiniteNumber,
  toOverlayPercent,
} from './numbers';
import { formatExactPrice, getTickPrecision, roundPriceToTick } from './prices';
import { getColorByParsedNumberSign } from './sign-colors';

it('rounds halves up and hides what is no real figure', () => {
  expect([2.5, -2.5].map((n) => roundNumber(n, 0))).toEqual([3, -2]);
  expect([12345678901, 1e-11, Number.NaN, null].map((n) => roundNumber(n))).toEqual([0, 0, 0, 0]);
  expect([formatNumber(null), formatNumber(1.5, 4, 2), formatNumber(1.23456)]).toEqual([
    '0',
    '1.50',
    '1.2346',
  ]);
});

it('signs rises', () => {
  expect([1.23456, -2, 0, '5%'].map((n) => formatNumberWithSign(n))).toEqual(['+1.2346', '-2', '0', '+5']);
  expect([0.01234, -0.5, 0].map(formatPercentageValue)).toEqual(['+1.23%', '-50%', '0%']);
  expect(calculateChangePercentageWithPercent(80, 81)).toBe('1.25%');
  expect([0, null].map((previous) => calculateChangePercentageWithPercent(previous, 81))).toEqual([
    '0%',
    '0%',
  ]);
  expect(calculateChangePercentageWithPercent(80, null)).toBe('0%');
  expect([1, '-3%', 0, '--', null].map(getColorByParsedNumberSign)).toEqual([
    'var(--zent-red)',
    'var(--zent-green)',
    'var(--foreground)',
    'var(--foreground)',
    'var(--foreground)',
  ]);
});

it.each([
  [123456789, '1.23亿'],
  [99995, '10万'],
  [99999999, '10000万'],
  [9999, '9999'],
  [-50000, '-5万'],
  [Number.POSITIVE_INFINITY, '∞'],
  ['x', ''],
])('writes %s with its unit', (value, text) => {
  expect(formatNumberWithChineseUnit(value)).toBe(text);
});

it('writes money', () => {
  expect(formatCurrencyAmount(1234.5)).toBe('￥1235');
});

describe('price steps', () => {
  it.each([
    [0.2, 1],
    [5, 0],
    [1e-7, 7],
    [2.5e-8, 9],
    [0, undefined],
  ])('%s needs %s decimals', (move, decimals) => {
    expect(getTickPrecision(move)).toBe(decimals);
  });

  it.each([
    [3.14, 0.02, 3.14],
    [912.47, 0.02, 912.48],
    [78_113, 10, 78_110],
    [0.29, 0.0001, 0.29],
    [5.5, 0, 5.5],
  ])('puts %s on the grid of %s', (price, tick, expected) => {
    expect(roundPriceToTick(price, tick)).toBe(expected);
  });
});

it('never rounds a price away whose step nobody knows', () => {
  expect([3430, 912.5, 108.105, -0.0005].map(formatExactPrice)).toEqual([
    '3430.00',
    '912.50',
    '108.105',
    '-0.0005',
  ]);
});

it('makes figures finite and keeps them in bounds', () => {
  expect([clamp(5, 1, 3), clamp(0, 1, 3), clamp(5, 4, 3)]).toEqual([3, 1, 4]);
  expect([toFiniteNumber(null, 7), toFiniteNumber('x', 7), toFiniteNumber('', 7)]).toEqual([7, 7, 0]);
  expect([toOverlayPercent(1, 0, 5), toOverlayPercent(3, 2, 0)]).toEqual([5, 100]);
});
