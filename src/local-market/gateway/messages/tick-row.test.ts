/*
 * Checks chosen fields of the rows that tickRow builds; each case lays its own changes over a
 * morning quote.
 */
import { expect, it } from 'vitest';
import type { Contract } from '../contracts/contract';
import type { Quote } from '../contracts/quote';
import { contracts, future, MORNING, option, quotes } from '../testing/contracts';
import { tickRow } from './tick-row';

const spread = [...contracts.ofProduct(future('m2705').product, MORNING).values()].find(
  ({ kind }) => kind === 'spread',
)!;

it.each<[string, Contract, Partial<Quote>, object]>([
  ['marks a side without an order', option('m2705-C-2800'), { asks: [] }, { ask_price1: Number.MAX_VALUE }],
  [
    'leaves out what a spread lacks',
    spread,
    { asks: [], volume: 0 },
    { ask_price1: undefined, last_price: undefined },
  ],
  ['closes half a second late', future('m2705'), { isOpen: false }, { update_millisec: 500 }],
])('%s', (_name, contract, changes, fields) => {
  const row = tickRow(contract, { ...quotes.of(contract, MORNING), ...changes });
  // Laying the expected fields over the row changes nothing if the row holds them already. toEqual
  // takes undefined for absent, so `last_price: undefined` demands that the field is left out.
  expect({ ...row, ...fields }).toEqual(row);
});
