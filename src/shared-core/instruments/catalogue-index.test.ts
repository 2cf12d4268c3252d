import { expect, it } from 'vitest';
import { findProductId, indexInstruments, instrumentsOfProduct, optionsOnContract } from './catalogue-index';

const listed = (instrumentId: string, productId: string, underlyingInstrumentId = '') => {
  return { instrumentId, productId, underlyingInstrumentId };
};
const [m2609, m2701, call, put, other] = [
  listed('m2609', 'm'),
  listed('m2701', ''),
  listed('m2609-C-3000', 'm_o', 'm2609'),
  listed('m2609-P-3000', 'm_o', 'm2609'),
  listed('m2701-C-3000', 'm_o', 'm2701'),
];
const catalogue = [m2609, call, put, m2701, other];

it('finds instruments by code, product and underlying contract', () => {
  expect(indexInstruments(catalogue).get('m2701')).toBe(m2701);
  expect(instrumentsOfProduct(catalogue, 'M')).toEqual([m2609, m2701]);
  expect(optionsOnContract(catalogue, 'm2609')).toEqual([call, put]);
  expect([instrumentsOfProduct(catalogue, 'x'), optionsOnContract(catalogue, '')]).toEqual([[], []]);
});

it("never takes an option's product for that of its underlying", () => {
  const productOf = (id: string) => findProductId(id, catalogue);
  expect(['m2609-C-3000', 'm2701', 'm2605', 'm2605-C-3000'].map(productOf)).toEqual(['m_o', 'm', 'm', '']);
});

it('reads a catalogue once, and a changed one anew', () => {
  expect(indexInstruments(catalogue)).toBe(indexInstruments(catalogue));
  expect(indexInstruments([m2609]).has('m2701')).toBe(false);
});
