/*
 * Checks the order of four rows with a positive, a missing, a negative and a zero value. By size
 * -3.2 beats 2.5, so descending chg gives CADB, while notional keeps its sign.
 */
import { expect, it } from 'vitest';
import type { OiPanelRow } from './panel-rows';
import { sortPanelRows } from './sort-rows';

const rows = [
  ['A', 2.5],
  ['B', null],
  ['C', -3.2],
  ['D', 0],
].map(([id, chgPct]) => ({ id, chgPct, notional: chgPct }) as OiPanelRow);

it.each([
  ['chg', true, 'CADB'],
  ['chg', false, 'DACB'],
  ['notional', true, 'ADCB'],
  ['name', true, 'ABCD'],
])('sorts by %s, descending: %s', (id, desc, expected) => {
  expect(
    sortPanelRows(rows, [{ id, desc }])
      .map((row) => row.id)
      .join(''),
  ).toBe(expected);
});
