import { expect, it } from 'vitest';
import { cleanString, parseNumber, parseOptionalBool } from './parse';

const readings: [read: (raw: unknown) => unknown, raw: unknown, expected: unknown][] = [
  [parseOptionalBool, ' TRUE ', true],
  [parseOptionalBool, 0, false],
  [parseOptionalBool, 'yes', null],
  [parseNumber, ' 12.5手', 12.5],
  [parseNumber, 'none', 0],
  [cleanString, '  rb2610\u0000 ', 'rb2610'],
];

it.each(readings)('%o reads %j as %j', (read, raw, expected) => {
  expect(read(raw)).toBe(expected);
});
