import { expect, it } from 'vitest';
import type { SurfacemapResponse } from '@/http/volatility/volatility-contract';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { parseSurfacemapArrayField, processSurfacemapData } from './surfacemap-data';

const DELTAS = [0.8, 0.7, 0.6, 0.5, 0.4, 0.3, 0.2];
const levels = (...values: (number | null)[]) => DELTAS.map((delta, i) => [delta, values[i] ?? values[0]]);

/** As the service may send it, numbers as texts included. */
const month = (volatility: unknown, fields: object = {}) => ({
  sector: '',
  skew: '0.5',
  theovol_tday: volatility,
  theovol_diff: levels(0),
  svalphaT: levels(0.1),
  is_ready: '1',
  ...fields,
});

const entry = (exps: object, fields: object = {}) => ({ ctn: 0.01, exp: 202605, exps, ...fields });
const rowsOf = (reply: object, profiles: object[] = [], passes?: (product?: object) => boolean) =>
  processSurfacemapData(reply as SurfacemapResponse, profiles as ProductProfile[], passes);

it.each([
  ['a list', DELTAS.map((delta, i) => [delta, 10 + i]), [16, 15, 14, 13, 12, 11, 10]],
  ['the text of a list', '[[0.8,1],[0.7,"2"]]', [2, 1]],
  ['a text with a figure that is none', '[[0.8, 1], [0.7, NaN]]', [null, 1]],
  ['pairs without a value', [[0.8, null], 5, [0.6, 'x']], [null, null, null]],
  ['no JSON', '[[0.8,1', []],
  ['no list', 12, []],
])('reads the levels of %s', (_, field, expected) => {
  expect(parseSurfacemapArrayField(field)).toEqual(expected);
});

it('puts sectors and products in their order', () => {
  const sectors = { X1: 'EN', Z: 'ZZ', E2: 'EQ', A: 'AA', E0: 'EQ', E1: 'EQ', EN0: 'EN' };
  const order: Record<string, number | null> = { E2: 2, E1: 1, E0: 0 };
  const reply = Object.fromEntries(Object.keys(sectors).map((code) => [code, entry({ 202605: month('') })]));
  const profiles = Object.entries(sectors).map(([productOpt, sector]) => ({
    productOpt,
    sector,
    gui_order: order[productOpt] ?? null,
  }));
  const rows = rowsOf({ ...reply, EMPTY: entry({}), NONE: { ctn: 1 } }, profiles);
  expect(rows.map(({ product, isFirstInSector }) => product + (isFirstInSector ? '*' : ''))).toEqual([
    'E1*',
    'E2',
    'E0',
    'X1*',
    'EN0',
    'A*',
    'Z*',
  ]);
});

it('shows a product that is in no catalogue in the sectors of its months, and lets filters decide', () => {
  const reply = { X: entry({ 202605: month('', { sector: 'MT' }), 202607: month('') }) };
  expect(rowsOf(reply).map(({ sector, data }) => [sector, Object.keys(data)])).toEqual([
    ['MT', ['202605']],
    ['UNKNOWN', ['202607']],
  ]);
  expect(rowsOf(reply, [], (product) => product !== undefined)).toEqual([]);
});

it('leaves what has no fit out of the average, and claims no change for it', () => {
  const months = {
    202605: month(levels(20)),
    202607: month(levels(30), { is_ready: 0 }),
    202609: month(levels(0)),
    202611: month(levels(null), { skew: null, is_ready: 0 }),
  };
  const [row] = rowsOf({ M: entry(months) });
  expect(row?.tdayAverage).toBe(25);
  const unknown = { skew: null, theovol_diff: DELTAS.map(() => null) };
  expect(row?.data).toMatchObject({
    202605: { skew: 0.5, is_ready: true },
    202607: { is_ready: false },
    202609: unknown,
    202611: unknown,
  });
});
