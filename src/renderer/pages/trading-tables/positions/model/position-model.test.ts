import { describe, expect, it } from 'vitest';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import type { Position } from '@/ctp-trading/records/position';
import { sampleInstrument, samplePosition } from '@/ctp-trading/testing/sample-records';
import { readFolding } from '../folded-groups';
import { arrangeRows } from './arrange-rows';
import { type Market, readLiveFigures } from './live-figures';
import { buildPositionGroupRows, type PositionTableRow } from './position-groups';
import { toPositionRow } from './position-row';
import {
  NO_SELECTION,
  pruneSelectionState,
  rangeSelection,
  replaceSelection,
  toggleSelection,
} from './selection';

const instruments = [
  sampleInstrument({ instrumentId: 'rb2610' }),
  sampleInstrument({ instrumentId: 'sc2610', exchangeId: 'INE', productId: 'sc', volumeMultiple: 1000 }),
  sampleInstrument({ instrumentId: 'rb2610C3500', productId: 'rb_o', productClass: '2', optionsType: '1' }),
];
const profiles = [{ productOpt: 'RB_O', productUnd: 'RB', productAlias: '螺纹钢' }] as never;
const catalogue = { instruments, products: [], profiles };
const rowOf = (fields: Partial<Position>) => toPositionRow(samplePosition(fields), catalogue);

function marketWith(prices: Record<string, number>): Market {
  const tickOf = (id: string) => {
    const price = prices[id];
    return price === undefined ? undefined : { lastPrice: price, bidPrice1: price - 1, askPrice1: price + 1 };
  };
  return { instruments, products: [], getLatest: (id) => tickOf(id) as MarketTick | undefined };
}

describe('position rows', () => {
  it('put options under the product of their future', () => {
    const rows = [rowOf({}), rowOf({ instrumentId: 'rb2610C3500' })];
    expect(rows.map(({ underlyingId }) => underlyingId)).toEqual(['螺纹钢', '螺纹钢']);
    expect(rowOf({ instrumentId: 'sc2610' })).toMatchObject({ underlyingId: 'sc', underlyingLabel: 'sc' });
  });

  it('add up to groups that name all their exchanges', () => {
    const rows = [
      rowOf({ position: 5, useMargin: 10 }),
      rowOf({ exchangeId: 'INE', position: 2, useMargin: 3 }),
    ];
    const [group, ...others] = buildPositionGroupRows(rows);
    expect(others).toEqual([]);
    expect(group).toMatchObject({ position: 7, useMargin: 13, exchangeId: 'SHFE/INE', subRows: rows });
  });
});

describe('live figures', () => {
  const long = rowOf({ position: 2, openCost: 60_000, positionCost: 62_000 });
  const soldOption = rowOf({
    instrumentId: 'rb2610C3500',
    posDirection: 'SHORT',
    position: 1,
    openCost: 1000,
    positionProfit: 7,
  });

  it('value a long position at the bid, and a sold option as a debt', () => {
    const market = marketWith({ rb2610: 3100, rb2610C3500: 90 });
    expect(readLiveFigures([long], market)).toMatchObject({
      positionProfit: 0,
      floatingProfit: 2000,
      counterProfit: 1980,
      marketValue: 62_000,
    });
    expect(readLiveFigures([soldOption], market)).toMatchObject({ floatingProfit: 100, marketValue: -900 });
  });

  it('add up what is known; only the position profit is known without a price', () => {
    expect(readLiveFigures([long, soldOption], marketWith({ rb2610: 3100 }))).toMatchObject({
      positionProfit: 7,
      floatingProfit: 2000,
      floatingRatio: 2000 / 60_000,
      marketValue: 62_000,
    });
    expect(readLiveFigures([soldOption, soldOption], marketWith({}))).toEqual({
      positionProfit: 14,
      floatingProfit: null,
      floatingRatio: null,
      counterProfit: null,
      marketValue: null,
    });
  });
});

describe('the order of rows', () => {
  const names = (rows: readonly PositionTableRow[]) =>
    rows.map((row): unknown =>
      row.kind === 'group'
        ? [row.underlyingLabel, ...row.subRows.map((sub) => sub.instrumentId)]
        : row.instrumentId,
    );
  const rows = ['sc2610', 'rb2610', 'rb2610C3500'].map((instrumentId) =>
    rowOf({ instrumentId, position: 1, openCost: 1000 }),
  );
  const market = marketWith({ rb2610: 200, rb2610C3500: 300 });

  it.each([
    ['floatingProfit', false, ['rb2610', 'rb2610C3500', 'sc2610']],
    ['floatingProfit', true, ['rb2610C3500', 'rb2610', 'sc2610']],
    ['instrument', true, ['sc2610', 'rb2610C3500', 'rb2610']],
    ['capitalRatio', true, ['sc2610', 'rb2610', 'rb2610C3500']],
  ])('by %s, descending %s: what has no value comes last', (id, desc, sorted) => {
    const arranged = arrangeRows(
      rows,
      { isGrouped: false, sorting: [{ id, desc }], hasEquity: false },
      market,
    );
    expect(names(arranged)).toEqual(sorted);
  });

  it('sorts products by their sums, and the positions inside them', () => {
    const sorting = [{ id: 'floatingProfit', desc: true }];
    const arranged = arrangeRows(rows, { isGrouped: true, sorting, hasEquity: true }, market);
    expect(names(arranged)).toEqual([
      ['螺纹钢', 'rb2610C3500', 'rb2610'],
      ['sc', 'sc2610'],
    ]);
  });
});

describe('a selection', () => {
  const order = ['a', 'b', 'c', 'd'];
  const read = ({ selectedRowIds, anchorId }: typeof NO_SELECTION) =>
    `${[...selectedRowIds].join('')}:${anchorId}`;

  it('extends from its anchor in both directions, and from nothing to one row', () => {
    const { selectedRowIds, anchorId } = rangeSelection(order, 'c', 'a');
    expect(read({ selectedRowIds, anchorId })).toBe('abc:c');
    expect(read(rangeSelection(order, anchorId, 'd'))).toBe('cd:c');
    expect(read(rangeSelection(order, 'gone', 'b'))).toBe('b:b');
  });

  it('ends with its last row, and loses those that are gone', () => {
    expect(toggleSelection(new Set(['a']), 'a')).toBe(NO_SELECTION);
    const state = toggleSelection(replaceSelection('a').selectedRowIds, 'b');
    expect(read(state)).toBe('ab:b');
    expect(pruneSelectionState(state, new Set(order))).toBe(state);
    expect(read(pruneSelectionState(state, new Set(['a'])))).toBe('a:null');
    expect(read(pruneSelectionState(state, new Set()))).toBe(':null');
  });
});

it.each([
  ['all are open until one is closed', {}, 'ab', 'b'],
  ['a closed one opens', { expandedUnderlyingIds: ['b'] }, 'b', 'ba'],
  ['one that is new since then is open', { expandedUnderlyingIds: [], knownUnderlyingIds: ['a'] }, 'b', 'ba'],
])('of the products %s', (_case, config, open, afterPress) => {
  const rows = ['a', 'b'].map((underlyingId) => ({ kind: 'group', underlyingId }));
  const folding = readFolding(config, rows);
  expect(folding.openIds.join('')).toBe(open);
  expect(readFolding(folding.toggle('a'), rows).openIds.toSorted()).toEqual([...afterPress].sort());
});
