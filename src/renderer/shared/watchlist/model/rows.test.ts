import { describe, expect, test } from 'vitest';
import { type Instrument, PRODUCT_CLASS } from '@/ctp-trading/records/catalog';
import type { Positions } from '@/ctp-trading/records/position';
import { normalizeProductProfile, type ProductProfile } from '@/shared-core/products/product-profile';
import { sortWatchlistRowsByMarketData } from '../../../pages/watchlist/sort-rows';
import { resolveWatchlistPick } from '../data/watchlist-picks';
import { buildWatchlistRows, getVisibleWatchlistEntries, resolveWatchlistInstrument } from './build-rows';
import { pickAdjacentWatchlistRow, resolveActiveWatchlistSymbol } from './choose-row';
import { buildExpirationOptions } from './expiration-options';
import { patchWatchlistRowsWithPositionSummary, sumPositionsByProduct } from './position-totals';
import { reconcileWatchlistRows } from './row-identity';

const product = (productUnd: string, months: string[], symbol = `OPT_SHFE_${productUnd}`) =>
  normalizeProductProfile({
    symbol,
    product: productUnd,
    product_und: productUnd,
    symbol_und: `FUT_SHFE_${productUnd}`,
    product_alias: `${productUnd}名`,
    front_exp: months[0],
    exps: months.map((exp) => ({ exp, expDate: `${exp}15` })),
    minMove_und: 0.5,
  }) as ProductProfile;
const PROFILES = [
  product('RB', ['202705', '202710']),
  product('M', ['202705']),
  product('510300', ['202706'], 'SHSE_510300'),
];
const contract = (instrumentId: string, productClass: string, productId = 'rb') =>
  ({ instrumentId, productClass, productId, exchangeId: 'SHFE' }) as Instrument;
const INSTRUMENTS = [
  contract('rb2705C2705', PRODUCT_CLASS.option, 'rb_o'),
  contract('rb2705', PRODUCT_CLASS.future),
  contract('rb2710', PRODUCT_CLASS.future),
  contract('SP rb2705&rb2710', PRODUCT_CLASS.combination),
];
const watched = (id: number, symbol: string) => ({ id, symbol, name: symbol, sector: '' });
const ITEMS = [
  watched(1, 'RB'),
  watched(2, '510300'),
  watched(3, 'RB:202705'),
  watched(4, 'RB:202601'),
  watched(5, 'M'),
];
const BARS = new Map([['RB:202705', { close: 3500.5, pre_close: 3500 }]]);

function build(isReady = true) {
  const entries = getVisibleWatchlistEntries(ITEMS, PROFILES);
  const matches = entries.map(({ entry, profile }) =>
    resolveWatchlistInstrument(entry, profile, INSTRUMENTS),
  );
  return buildWatchlistRows(entries, BARS, isReady ? matches : null);
}

test('makes rows of all but funds, with the contract that the front lists', () => {
  expect(
    build().map((row) => [row.symbol, row.instrumentId, row.instrumentResolveStatus, row.isExpired]),
  ).toEqual([
    ['RB', 'rb2705', 'resolved', false],
    ['RB:202705', 'rb2705', 'resolved', false],
    ['RB:202601', '', 'missing', true],
    ['M', '', 'missing', false],
  ]);
  expect(build()[0]).toMatchObject({
    price: 3500.5,
    changePercent: 0.01,
    expiration: '2705',
    priceDecimals: 1,
  });
  expect(build(false).every((row) => row.instrumentResolveStatus === 'pending')).toBe(true);
});

test('counts the lots of a product with its options', () => {
  const held = (instrumentId: string, posDirection: string, position: number) => ({
    instrumentId,
    posDirection,
    position,
  });
  const positions = {
    a: held('rb2705', 'LONG', 3),
    b: held('rb2710', 'SHORT', 2),
    c: held('rb2705C2705', 'LONG', 1),
    d: held('rb2705', 'SHORT', 0),
    e: held('SP rb2705&rb2710', 'LONG', 2),
  } as unknown as Positions;
  const rows = patchWatchlistRowsWithPositionSummary(
    build(),
    sumPositionsByProduct(positions, INSTRUMENTS, PROFILES),
  );
  expect(rows.map((row) => row.positionSummary)).toEqual([
    ...Array(3).fill({ longPosition: 4, shortPosition: 2 }),
    null,
  ]);
});

test('publishes the records that say nothing new again', () => {
  const first = build();
  expect(reconcileWatchlistRows(first, build())).toBe(first);
  const moved = reconcileWatchlistRows(first, build().toReversed());
  expect(moved).not.toBe(first);
  expect(moved.at(-1)).toBe(first[0]);
});

test('sorts by live prices, else by the bar, and keeps the order of equals', () => {
  const rows = build();
  const symbols = (quotes: Map<string, { lastPrice: number }>) =>
    sortWatchlistRowsByMarketData(rows, quotes, 'price', true).map(({ id }) => id);
  expect(symbols(new Map())).toEqual([1, 3, 4, 5]);
  expect(symbols(new Map([['rb2705', { lastPrice: Number.MAX_VALUE }]]))).toEqual([1, 3, 4, 5]);
});

describe('choosing', () => {
  test.each([
    ['RB', 'next', 'RB:202705'],
    ['RB:202705', 'next', 'M'],
    ['M', 'next', 'RB'],
    ['RB', 'prev', 'M'],
    [null, 'prev', 'M'],
    [null, 'next', 'RB'],
  ] as const)('from %s the %s row is %s', (active, direction, expected) => {
    expect(pickAdjacentWatchlistRow(build(), PROFILES, active, direction)?.symbol).toBe(expected);
  });

  test('stays where there is only one', () => {
    const alone = build().slice(-1);
    expect(pickAdjacentWatchlistRow(alone, PROFILES, 'M', 'next')).toBeNull();
    expect(pickAdjacentWatchlistRow([], PROFILES, null, 'next')).toBeNull();
  });

  test.each([
    ['RB:202705', 'RB:202705'],
    [null, 'RB'],
    ['M', 'RB'],
  ])('a pick that came from %s lights up %s', (originWatchlistSymbol, expected) => {
    const productSelection = { productUnd: 'RB', expiration: '202705' };
    expect(resolveActiveWatchlistSymbol(build(), { productSelection, originWatchlistSymbol })).toBe(expected);
  });
});

test('offers the front month in both ways, and no month that is in the list', () => {
  const [row] = build();
  const [rb] = PROFILES;
  const options = buildExpirationOptions(
    row!,
    rb!.availableExpirations,
    new Set(['RB', 'RB:202705']),
    '202705',
  );
  expect(options.map((option) => [option.selectionValue, option.isCurrent, option.isDisabled])).toEqual([
    ['front:202705', true, false],
    ['fixed:202705', false, true],
    ['fixed:202710', false, false],
  ]);
});

test.each([
  [[], '202705', { kind: 'add', item: { symbol: 'RB', name: 'RB名:主力', sector: '', exchange: '' } }],
  [[], '202710', { kind: 'add', item: { symbol: 'RB:202710', name: 'RB名:2710', sector: '', exchange: '' } }],
  [['RB', 'RB:202705'], '202705', { kind: 'remove', symbol: 'RB' }],
  // Watched for itself before it became the front month.
  [['RB:202705'], '202705', { kind: 'remove', symbol: 'RB:202705' }],
  [[], ' ', { kind: 'no-month' }],
])('with %j watched a pick of %s means %j', (symbols, exp, expected) => {
  const items = symbols.map((symbol) => ({ symbol }));
  expect(resolveWatchlistPick(items, PROFILES[0]!, exp)).toEqual(expected);
});
