import { expect, test } from 'vitest';
import { formatKlineValue } from './format-kline-value';

test.each([
  [3412, undefined, '3412'],
  [0.123456, undefined, '0.1235'],
  [3412, 1, '3412.0'],
  [12345.6, 0, '12346'],
  [0, undefined, '0'],
  [undefined, 2, '--'],
  [Number.NaN, undefined, '--'],
])('%s with %s digits reads "%s"', (value, digits, text) => {
  expect(formatKlineValue(value, digits)).toBe(text);
});
