import { expect, it } from 'vitest';
import { sampleInstrument } from '@/ctp-trading/testing/sample-records';
import { findInstrumentOptions } from './instrument-options';

const instruments = [
  ['m2609-C-3000', 'DCE'],
  ['rb2610', 'SHFE'],
  ['m2609', 'DCE'],
  [' ', 'DCE'],
].map(([instrumentId = '', exchangeId = '']) => sampleInstrument({ instrumentId, exchangeId }));

it.each([
  ['', ['m2609', 'm2609-C-3000', 'rb2610']],
  [' M2609 ', ['m2609', 'm2609-C-3000']],
  ['shfe', ['rb2610']],
  ['zz', []],
])('%j finds %o', (search, found) => {
  expect(findInstrumentOptions(instruments, search).map(({ instrumentId }) => instrumentId)).toEqual(found);
});
