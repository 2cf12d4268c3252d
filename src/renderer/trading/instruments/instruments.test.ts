/*
 * Checks how instruments sort into futures, options and neither, and how a product's label is put
 * together. Both predicates run on every row of the table, so a row also proves that they don't
 * both say yes.
 */
import { expect, it } from 'vitest';
import { productLabel } from './catalogue';
import { isFuturesInstrumentInfo, isOptionInstrumentInfo } from './instrument-kind';

// The options type alone can make an option, and blanks around a class don't count.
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

it('labels a product with its name where it has one', () => {
  const products = [
    { productId: 'au', productName: '黄金' },
    { productId: 'rb', productName: '' },
  ];
  // An empty name and an unknown id both give the bare id.
  expect(['au', 'rb', 'x'].map((id) => productLabel(id, products))).toEqual(['au 黄金', 'rb', 'x']);
});
