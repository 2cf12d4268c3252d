import { expect, it } from 'vitest';
import { isFuturesInstrumentInfo, isOptionInstrumentInfo } from './instrument-kind';

it.each([
  ['1', '', 'future'],
  ['1', 'NotOption', 'future'],
  ['Futures', '', 'future'],
  ['2', '1', 'option'],
  [' 6 ', '', 'option'],
  ['Options', '', 'option'],
  ['', '2', 'option'],
  ['3', '', 'neither'],
])('class %j with options type %j is %s', (productClass, optionsType, kind) => {
  const instrument = { productClass, optionsType };
  expect(isFuturesInstrumentInfo(instrument)).toBe(kind === 'future');
  expect(isOptionInstrumentInfo(instrument)).toBe(kind === 'option');
});
