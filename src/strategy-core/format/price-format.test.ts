/*
 * Checks how prices are written and read back for the three kinds of format: money, plain decimals
 * and ticks after an apostrophe. It also pins the number of decimals derived from a tick size.
 */
import { describe, expect, it } from 'vitest';
import { FORMAT_FLAGS, PriceFormat } from './price-format';

const { SHOW_PLUS, NO_CURRENCY } = FORMAT_FLAGS;
const money = new PriceFormat(0, 0.01);
const fine = new PriceFormat(1, 0.0001);
const ticks = new PriceFormat(2, 1 / 32);

describe('price texts', () => {
  // A shown currency sign suppresses the plus, and amounts that round to zero lose their sign. In
  // ticks of 1/32, 101.999 rounds to 32 ticks and carries over to 102'00.
  it.each([
    [money, 1234.5, 0, '￥1234.50'],
    [money, -3, 0, '-￥3'],
    [money, 5.001, 0, '￥5'],
    [money, -0.001, 0, '￥0'],
    [money, 0.001, SHOW_PLUS | NO_CURRENCY, '0'],
    [money, 1.005, 0, '￥1.01'],
    [money, 2, SHOW_PLUS, '￥2'],
    [money, -12.3, NO_CURRENCY, '-12.30'],
    [money, 12.3, SHOW_PLUS | NO_CURRENCY, '+12.30'],
    [money, Number.NaN, 0, '—'],
    [money, -Infinity, 0, '无穷大'],
    [fine, 1.2, 0, '1.20'],
    [fine, 1.23456, 0, '1.2346'],
    [fine, 1.00001, SHOW_PLUS, '+1'],
    [ticks, 101.5, 0, "101'16"],
    [ticks, -101.3125, 0, "-101'10"],
    [ticks, 101.999, 0, "102'00"],
  ])('%# write %d', (format, value, flags, text) => {
    expect(format.format(value, flags)).toBe(text);
  });

  // A lone comma before one or two final digits is a decimal separator, before three a thousands
  // separator.
  it.each([
    ['￥1,234.5', 1234.5],
    ['1.234,56', 1234.56],
    ['１２３', 123],
    ['0。0385', 0.0385],
    ['２０．４６', 20.46],
    ['12,5', 12.5],
    ['1,234', 1234],
    [' - 7 ', -7],
    ['', 0],
    ['abc', 0],
  ])('read "%s"', (text, value) => {
    expect(money.parse(text)).toBe(value);
  });

  it('read ticks', () => {
    // 16 ticks of 1/32 make 0.5, and a leading minus applies to the ticks as well.
    expect([ticks.parse("101'16"), ticks.parse("-101'16"), ticks.parse("7'")]).toEqual([101.5, -101.5, 7]);
  });

  it('show as many decimals as the tick has', () => {
    const decimals = [0.01, 1e-7, 1 / 128, 1 / 32, 0.5, 5, 0.0005].map(PriceFormat.getDecimalPlaces);
    expect(decimals).toEqual([2, 7, 7, 5, 1, 0, 4]);
  });
});
