import { expect, it } from 'vitest';
import type { FutureMonthRecord } from '@/http/market/market-contract';
import { readMonths } from './months';

const month = (oi_tday: number, ask: number | null = 1) => ({ oi_tday, ask }) as FutureMonthRecord;

it.each([
  ['the most open interest', { 202609: month(9), 202605: month(5) }, '202609'],
  ['the earlier of two alike', { 202609: month(9), 202605: month(9) }, '202605'],
  ['one that nobody sells at its limit', { 202605: month(5), 202609: month(9, null) }, '202609'],
  ['no other names', { 202605: month(5), main: month(9), 2609: month(9) }, '202605'],
  ['the first where no interest is known', { 202609: month(null!), 202605: month(null!) }, '202605'],
  ['none', {}, ''],
])('takes %s for the front month', (_name, reply, frontMonth) => {
  const read = readMonths(reply);
  expect(read.frontMonth).toBe(frontMonth);
  expect(read.months).toEqual(
    Object.keys(reply)
      .filter((key) => key.length === 6 && key !== 'main')
      .sort(),
  );
});
