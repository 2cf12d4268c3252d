import { expect, it } from 'vitest';
import { readPhone } from './read-phone';

it.each([
  ['138 0013 8000', '13800138000'],
  ['+86 138-0013-8000', '13800138000'],
  ['１３８００１３８０００', '13800138000'],
  ['8613', '8613'],
  ['', ''],
  ['138001380001', undefined],
  ['13800138000 13900139000', undefined],
])('reads %s as %s', (typed, phone) => {
  expect(readPhone(typed)).toBe(phone);
});
