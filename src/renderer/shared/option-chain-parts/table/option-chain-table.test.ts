import { describe, expect, it, test } from 'vitest';
import type { OptionChainModel, OptionChainQuote } from '../model/chain-model';
import { ChainCursor } from './chain-cursor';
import {
  type ChainRow,
  type ChainTable,
  describeHit,
  readMetricText,
  resolveCanvasOptionChainActivation,
  resolveCanvasOptionChainTimeSeries,
} from './chain-table';
import {
  type ChainHit,
  columnIndexAt,
  getCanvasOptionChainHit,
  getOptionChainContentWidth,
} from './geometry';
import { findAgain, firstCell, moveHorizontally, moveVertically } from './keyboard';
import { PriceFlashes } from './price-flashes';

const COLUMNS = ['iv', 'bid', 'ask', 'position'].map((key) => ({ key, label: key }));
const QUOTE = {
  contract_code: ' m2609-C-3000 ',
  bid: 12.5,
  ask: 0,
  iv: 100,
  ctn: -0.005,
} as OptionChainQuote;
const option = (strike: number) =>
  ({ kind: 'option', row: { strike, callCode: 'call', putCode: '' } }) as const;
const model = { quotesByCode: new Map([['call', QUOTE]]) } as unknown as OptionChainModel;
const table: ChainTable = {
  rows: [option(3000), { kind: 'underlying' }, option(3050)],
  callColumns: COLUMNS,
  putColumns: COLUMNS.toReversed(),
  source: { getSnapshot: () => model, subscribe: () => () => {} },
  productUnd: 'M',
  activeExpiration: '202609',
  optionPricePrecision: 1,
  optionMinimumPriceMove: 0.5,
  underlyingPricePrecision: 0,
  underlyingMinimumPriceMove: 1,
  netPositionsByInstrumentId: new Map([['call', -2]]),
  selectedLegKeySet: new Set(),
};
const hit = (optionType: 'C' | 'P', columnIndex: number | null, rowIndex = 0) =>
  ({ kind: 'option', optionType, columnIndex, rowIndex }) as const;

test.each([
  [-1, null],
  [0, 0],
  [63.9, 0],
  [64, null],
  [67.9, null],
  [68, 1],
  [4 * 68, null],
])('finds the column at %d', (x, expected) => expect(columnIndexAt(x, 4)).toBe(expected));

test.each([
  ['the outer call column, moved in', 10, 60, hit('C', 0, 1)],
  ['the strike', 210, 0, { kind: 'strike', rowIndex: 0 }],
  ['the second put column', 300 - 68 + 68 + 5, 33, hit('P', 1, 1)],
  ['nothing outside', -1, 5, null],
])('finds %s under the pointer', (_, x, y, expected) => {
  const offsetX = getOptionChainContentWidth(4) - 200;
  expect(
    getCanvasOptionChainHit({ columnCount: 4, offsetX, scrollTop: 0, sideViewportWidth: 200, x, y }),
  ).toEqual(expected);
});

test('takes no click on a price of which only a part is seen', () => {
  const viewport = { columnCount: 4, offsetX: 0, scrollTop: 0, sideViewportWidth: 100, y: 0 };
  const hits = [10, 50, 190, 250].map((x) => getCanvasOptionChainHit({ ...viewport, x }));
  expect(hits).toEqual([hit('C', null), hit('C', 3), hit('P', 0), hit('P', null)]);
});

describe('a click', () => {
  const activate = (
    columnIndex: number | null,
    item = table.rows[0],
    quote: typeof QUOTE | undefined = QUOTE,
  ) => resolveCanvasOptionChainActivation({ columns: COLUMNS, hit: hit('C', columnIndex), item, quote });

  it('picks a leg at a price, and elsewhere the contract', () => {
    expect(activate(1)).toEqual({
      type: 'toggle-option',
      payload: { columnKey: 'bid', optionType: 'C', quote: QUOTE, strike: 3000 },
    });
    expect(activate(0)).toEqual({ type: 'select-instrument', instrumentId: 'm2609-C-3000' });
  });

  it('does nothing where nobody sells, in a gap, or without an option', () => {
    expect([activate(2), activate(null), activate(1, table.rows[1])]).toEqual([
      undefined,
      undefined,
      undefined,
    ]);
    const missing = { columns: COLUMNS, hit: hit('P', 1), item: table.rows[0], quote: undefined };
    expect(resolveCanvasOptionChainActivation(missing)).toBeUndefined();
  });

  it('opens the series of a price only', () => {
    const seriesAt = (at: ChainHit) => resolveCanvasOptionChainTimeSeries({ ...table, hit: at });
    expect(seriesAt(hit('P', 2))).toEqual({ strike: 3000, optionType: 'P' });
    expect([seriesAt(hit('P', 0)), seriesAt(hit('C', 1, 1))]).toEqual([undefined, undefined]);
  });
});

test.each([
  ['bid', '12.5'],
  ['ask', '-'],
  ['iv', '--'],
  ['ctn', '-0.50%'],
  ['oi', '0'],
])('writes %s as %s', (key, text) => expect(readMetricText(QUOTE, { key }, table)).toBe(text));

it('tells what a cell holds', () => {
  expect([hit('C', 1), hit('C', 3), { kind: 'strike', rowIndex: 2 } as const, null].map(describeAt)).toEqual([
    '看涨 3000 bid 12.5',
    '看涨 3000 position -2',
    '行权价 3050',
    'T 型报价表',
  ]);
});
const describeAt = (at: ChainHit | null) => describeHit(table, model, at);

it('walks over the table as the eye does', () => {
  const start = firstCell(table, 1) as ChainHit;
  expect(start).toEqual(hit('C', 3, 2));
  const steps = [1, 1, 1, -1, -1, -1, -1] as const;
  let at = start;
  const walked = steps.map((step) => {
    at = moveHorizontally(at, step, 4);
    return at.kind === 'strike' ? 'strike' : `${at.optionType}${at.columnIndex}`;
  });
  expect(walked).toEqual(['strike', 'P0', 'P1', 'P0', 'strike', 'C3', 'C2']);
  expect(moveVertically(table, start, -1).rowIndex).toBe(0);
  expect(moveVertically(table, start, 1)).toBe(start);
  expect([moveHorizontally(hit('C', 0), -1, 4), moveHorizontally(hit('P', 3), 1, 4)]).toEqual([
    hit('C', 0),
    hit('P', 3),
  ]);
});

it('stays on its contract when the price of the underlying passes a strike', () => {
  const [low, price, high] = table.rows as [ChainRow, ChainRow, ChainRow];
  const risen = { ...table, rows: [low, high, price] };
  expect(findAgain(hit('C', 1, 2), table, risen)).toEqual(hit('C', 1, 1));
  expect(findAgain(hit('C', 1, 2), table, { ...table, rows: [low, price] })).toBeNull();
  expect(findAgain(hit('C', 1), table, { ...table, callColumns: COLUMNS.toReversed() })).toBeNull();
});

it('lights up a price that changes, also after it was gone for a while', () => {
  const flashes = new PriceFlashes();
  const take = (price: number, now: number, isCalm = false) => flashes.take('cell', price, now, isCalm);
  expect([take(12.5, 0), take(12.5, 10), take(12.6, 20), take(12.6, 270)]).toEqual([0, 0, 1, 0.5]);
  expect([flashes.isRunning(519), flashes.isRunning(520)]).toEqual([true, false]);
  expect([take(0, 600), take(12.7, 700), take(12.8, 1300, true)]).toEqual([0, 1, 0]);
});

test('the keys go on from a click, and pick nothing before their cell is seen', () => {
  const cursor = new ChainCursor();
  const press = (...keys: string[]) => keys.map((key) => cursor.press(key, table, 0));
  expect(press('Enter', 'ArrowDown', 'Enter')).toEqual(['shown', 'shown', 'acts']);
  expect(cursor.shown).toEqual(hit('C', 3, 2));
  cursor.click(hit('P', 1));
  expect(cursor.shown).toBeNull();
  expect(press('Enter')).toEqual(['shown']);
  expect(cursor.shown).toEqual(hit('P', 1));
  expect(press('Enter', 'x')).toEqual(['acts', undefined]);
});
