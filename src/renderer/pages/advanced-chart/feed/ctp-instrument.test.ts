import { expect, it } from 'vitest';
import type { Instrument } from '@/ctp-trading/records/catalog';
import { resolveCtpInstrument } from './ctp-instrument';

const listed = ['ZC705', 'ZC705C800'].map(
  (instrumentId) => ({ instrumentId, productId: 'ZC' }) as Instrument,
);

it.each([
  ['ZC202705', 'CZCE', 'ZC705'],
  ['ZC2705C800', 'CZCE', 'ZC705C800'],
  // Chicago's corn has the letters of Zhengzhou's coal.
  ['ZC202705', 'CBOT', ''],
  ['ZC2705C800', 'CBOT', ''],
])('a chart of %s at %s trades %j', (symbol, exchange, code) => {
  expect(resolveCtpInstrument(symbol, exchange, listed)).toBe(code);
});
