import { describe, expect, test } from 'vitest';
import { FixedPriceFormatter } from './fixed-price-formatter';
import { inferPrecision } from './precision';
import {
  createChartPriceFormatter,
  createIndependentScaleFormatter,
  tickMarkBaseFromFormatOptions,
} from './price-formatters';

describe('FixedPriceFormatter', () => {
  test.each([
    [{ minMove: 1 }, 2.5, '3'],
    [{ minMove: 1 }, -2.5, '-3'],
    [{ minMove: 1 }, -0.3, '0'],
    [{ minMove: 0.02 }, 546.27, '546.28'],
    [{ minMove: 5 }, 19002, '19000'],
    [{}, 1.005, '1.01'],
    [{ minMove: 0.5, precision: 2, useGrouping: true }, 12345.3, '12,345.50'],
  ])('%o shows %d as %s', (options, value, text) => {
    expect(new FixedPriceFormatter(options).format(value)).toBe(text);
  });

  test('refuses formats that could not show every price, and values that are none', () => {
    expect(() => new FixedPriceFormatter({ minMove: 0.01, precision: 1 })).toThrow(
      'precision is too small to represent minMove',
    );
    expect(() => new FixedPriceFormatter({ precision: 1.5 })).toThrow('precision must be an integer');
    expect(() => inferPrecision(1 / 3)).toThrow('minMove cannot be represented');
    expect(() => new FixedPriceFormatter({ minMove: 0 })).toThrow(RangeError);
    expect(() => new FixedPriceFormatter().format(Number.NaN)).toThrow(
      'Formatted price value must be finite',
    );
  });
});

test.each([
  ['linear', {}, 12.5, '12.50'],
  ['linear', {}, 12345.67891, '12345.6789'],
  ['linear', { precision: 1 }, 0.26, '0.3'],
  ['percentage', {}, 1.234, '1.23%'],
] as const)('a %s scale with %o shows %d as %s', (mode, options, value, text) => {
  expect(createChartPriceFormatter(mode, options).format(value)).toBe(text);
});

test.each([
  [999.5, '999.5'],
  [-0.001, '0'],
  [1234, '1234'],
  [12345, '1.2万'],
  [-2.5e8, '-2.5亿'],
  [0.00125, '0.0013', 0.01],
  [-0.0005, '-0.0005', 0.01],
  [1234500, '123.45万', 2000],
])('a scale of its own shows %d as %s', (value, text, extent?: number) => {
  expect(createIndependentScaleFormatter().format(value, extent)).toBe(text);
});

test.each([
  [{}, 0],
  [{ minMove: 1 }, 1],
  [{ minMove: 0.02 }, 50],
  [{ minMove: 5 }, 0.2],
  [{ minMove: 0.3 }, 0],
  [{ precision: 3 }, 1000],
])('%o has %d steps in a price unit', (options, base) => {
  expect(tickMarkBaseFromFormatOptions(options)).toBe(base);
});
