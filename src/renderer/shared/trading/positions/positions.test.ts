import { describe, expect, it } from 'vitest';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import type { Position } from '@/ctp-trading/records/position';
import { sampleInstrument, samplePosition } from '@/ctp-trading/testing/sample-records';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { calcCombinationAveragePrice, calcOpenAvgPrice, calcPositionAvgPrice } from './average-price';
import { resolveCtpUnderlyingContractCode, resolveProfileSelectionFromInstrument } from './linked-products';
import {
  cachedPositionRealtimePnl,
  calcPositionRealtimePnl,
  calcRealtimeFloatingProfitTotal,
} from './realtime-pnl';
import { sortedPositions } from './sorted-positions';
import { getVolumeMultiple } from './volume-multiple';

/** 2 contracts of 10 t, opened at 3500, settled at 3520. */
const held = samplePosition({
  instrumentId: 'rb2610',
  position: 2,
  openCost: 70_000,
  positionCost: 70_400,
  positionProfit: -7,
});
const instruments = [sampleInstrument({ instrumentId: 'rb2610', productId: 'rb', volumeMultiple: 10 })];
const quote = (lastPrice: number, bidPrice1: number, askPrice1: number) =>
  ({ lastPrice, bidPrice1, askPrice1 }) as MarketTick;

const NOTHING = { floatingProfit: null, counterProfit: null, positionMarketValue: null, floatingRatio: null };

describe('profit and loss', () => {
  it.each<[string, Partial<Position> | { posDirection: string }, MarketTick | undefined, object]>([
    [
      'a long position',
      {},
      quote(3550, 3549, 3551),
      {
        positionProfit: 600,
        floatingProfit: 1000,
        counterProfit: 980,
        positionMarketValue: 71_000,
        floatingRatio: 1 / 70,
      },
    ],
    [
      'a short position',
      { posDirection: 'short' },
      quote(3550, 3549, 3551),
      { positionProfit: -600, floatingProfit: -1000, counterProfit: -1020, positionMarketValue: 71_000 },
    ],
    ['no quote', {}, undefined, { positionProfit: -7, ...NOTHING }],
    ['no trade yet', {}, quote(0, 3549, 0), { ...NOTHING, positionProfit: -7, counterProfit: 980 }],
    ['an empty book', {}, quote(3550, Number.MAX_VALUE, 0), { floatingProfit: 1000, counterProfit: null }],
    [
      'no cost known',
      { positionCost: 0, openCost: 0 },
      quote(3550, 3549, 3551),
      { ...NOTHING, positionProfit: -7, positionMarketValue: 71_000 },
    ],
  ])('of %s', (_what, fields, tick, expected) => {
    const position = { ...held, ...fields };
    expect(calcPositionRealtimePnl(position, { rb2610: tick }, instruments, [])).toMatchObject(expected);
  });

  it('of a combination that nobody trades is what its legs make of it', () => {
    const instrumentId = 'SP rb2610&rb2701';
    const combination = sampleInstrument({ instrumentId, volumeMultiple: 10, productClass: '3' });
    const position = { ...held, instrumentId, openCost: 400 };
    const untouched = { ...quote(0, 0, 0), volume: 0 };
    const legs = { rb2610: quote(3550, 3549, 3551), rb2701: quote(3520, 3519, 3521) };
    const value = (marketData: Record<string, MarketTick>) =>
      calcPositionRealtimePnl(position, marketData, [combination], []).floatingProfit;
    expect(value({ [instrumentId]: untouched, ...legs })).toBe(200);
    expect(value({ [instrumentId]: untouched })).toBeNull();
  });

  it('is the same record until a figure changes, and one for each side held', () => {
    const byId = new Map(instruments.map((instrument) => [instrument.instrumentId, instrument]));
    const read = (tick: MarketTick, position = held) =>
      cachedPositionRealtimePnl({ ...position }, { rb2610: { ...tick } }, byId, new Map());
    const first = read(quote(3550, 3549, 3551));
    const short = read(quote(3550, 3549, 3551), { ...held, posDirection: 'SHORT' });
    expect(short.floatingProfit).toBe(-1000);
    expect(read(quote(3550, 3549, 3551))).toBe(first);
    expect(read(quote(3550, 3548, 3551)).counterProfit).toBe(960);
  });
});

it.each<[string, number | null, readonly Position[], readonly (readonly [string, MarketTick])[]]>([
  ['1000', 1000, [held, { ...held, instrumentId: 'x', position: 0 }], [['rb2610', quote(3550, 0, 0)]]],
  ['0', 0, [held, { ...held, posDirection: 'SHORT' }], [['rb2610', quote(3550, 0, 0)]]],
  [
    '1000, whatever has no price yet',
    1000,
    [held, { ...held, instrumentId: 'x' }],
    [['rb2610', quote(3550, 0, 0)]],
  ],
  ['unknown without any price', null, [held], []],
  ['0 of nothing', 0, [], []],
  [
    '1000, whatever has no opening cost',
    1000,
    [held, { ...held, instrumentId: 'x', openCost: 0 }],
    [['rb2610', quote(3550, 0, 0)]],
  ],
])('the total is %s', (_what, total, positions, quotes) => {
  expect(calcRealtimeFloatingProfitTotal(positions, new Map(quotes), instruments, [])).toBe(total);
});

it('lists positions by contract, the long side first', () => {
  const list = [
    { ...held, instrumentId: 'rb2610', posDirection: 'SHORT' as const },
    { ...held, instrumentId: 'IF2612' },
    held,
    { ...held, instrumentId: 'au2612' },
  ];
  const sorted = sortedPositions(Object.fromEntries(list.entries()));
  expect(sorted.map(({ instrumentId, posDirection }) => `${instrumentId} ${posDirection}`)).toEqual([
    'au2612 LONG',
    'IF2612 LONG',
    'rb2610 LONG',
    'rb2610 SHORT',
  ]);
});

it('finds the multiplier with the instrument, else with its product', () => {
  const products = [{ productId: 'rb', volumeMultiple: 10 }];
  expect(getVolumeMultiple('rb2610', [{ instrumentId: 'rb2610', volumeMultiple: 5 }], products)).toBe(5);
  expect(getVolumeMultiple('rb2610', [{ instrumentId: 'rb2610', volumeMultiple: 0 }], products)).toBe(10);
  expect(getVolumeMultiple('rb2610', [])).toBe(1);
});

it.each([
  [calcPositionAvgPrice(held, instruments, []), '3520.00'],
  [calcOpenAvgPrice(held, instruments, []), '3500.00'],
  [calcPositionAvgPrice({ ...held, position: 0 }, instruments, []), '-'],
  [calcCombinationAveragePrice(0, 2, 10), '0.00'],
  [calcCombinationAveragePrice(-50, 2, 10), '-2.50'],
  [calcCombinationAveragePrice(100, 2), '-'],
])('averages %o as %s', ({ text }, expected) => {
  expect(text).toBe(expected);
});

describe('the product of an instrument', () => {
  const profile = {
    productUnd: 'SR',
    productOpt: 'SR',
    symbolUnd: 'SR',
    symbolId: 'SR',
    isETF: false,
    availableExpirations: [{ exp: '202705', expDate: '20270415' }],
  } as ProductProfile;

  it.each([
    ['SR705', 'resolved'],
    ['sr2705', 'resolved'],
    ['SR705C6000', 'resolved'],
    ['SR713', 'invalid-instrument'],
    ['SR70', 'invalid-instrument'],
    ['SR27051', 'invalid-instrument'],
    ['cu2705', 'missing-profile'],
    ['SR709', 'missing-expiration'],
  ])('of %s is %s', (instrumentId, status) => {
    expect(resolveProfileSelectionFromInstrument(instrumentId, [profile]).status).toBe(status);
  });

  it.each([
    [['xSR705', 'SR705'], 'SR705'],
    [['SR2705'], 'SR2705'],
    [['SR709'], ''],
  ])('among %o has the underlying %j', (ids, code) => {
    const listed = ids.map((instrumentId) => ({ instrumentId, productId: 'SR' }));
    expect(resolveCtpUnderlyingContractCode(profile, '202705', listed)).toBe(code);
    expect(resolveCtpUnderlyingContractCode({ ...profile, isETF: true }, '202705', listed)).toBe('');
  });

  it('is never a foreign one that bears the same letters', () => {
    const corn = { ...profile, productUnd: 'ZC', productOpt: 'ZC', exchange: 'CBOT', isOverseas: true };
    const coal = [{ instrumentId: 'ZC705', productId: 'ZC' }];
    expect(resolveCtpUnderlyingContractCode(corn, '202705', coal)).toBe('');
    expect(resolveProfileSelectionFromInstrument('ZC705', [corn]).status).toBe('missing-profile');
  });
});
