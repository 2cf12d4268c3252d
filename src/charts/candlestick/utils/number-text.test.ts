import { expect, test } from 'vitest';
import { formatBigNumber, formatFoldDecimal, formatThousands } from './number-text';

test.each([
  [1234, '1.234K'],
  [1500, '1.5K'],
  [1_000_000, '1M'],
  [-2_500_000, '-2.5M'],
  [999_999.6, '1000K'],
  [999.99, '999.99'],
  ['1,234', '1,234'],
  ['', ''],
])('%s is abbreviated to "%s"', (value, text) => {
  expect(formatBigNumber(value)).toBe(text);
});

test.each([
  ['1234567.891', ',', '1,234,567.891'],
  [-1234567.5, ',', '-1,234,567.5'],
  ['5000B', ',', '5000B'],
  ['1234', '', '1234'],
  ['999', ',', '999'],
])('%s with "%s" between the thousands is "%s"', (value, sign, text) => {
  expect(formatThousands(value, sign)).toBe(text);
});

test.each([
  ['0.00001234', '0.0{4}1234'],
  ['0.0001', '0.0{3}1'],
  ['0.001', '0.001'],
  ['12.5', '12.5'],
  ['1.0000', '1.0000'],
])('%s is folded to "%s"', (value, text) => {
  expect(formatFoldDecimal(value, 3)).toBe(text);
});
