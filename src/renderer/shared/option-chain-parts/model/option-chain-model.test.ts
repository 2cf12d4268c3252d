import { describe, expect, it, test } from 'vitest';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import type { Position } from '@/ctp-trading/records/position';
import type { LiveMarketDto } from '@/shared-core/quotes/market-dto';
import { greeksKey, readGreeksSnapshot } from '../legs/greeks-snapshot';
import { matchesOptionChainExpiration } from './active-month';
import { buildOptionChainModelFromSnapshot } from './build-model';
import type { OptionChainModel } from './chain-model';
import {
  buildNetPositionsByInstrumentId,
  findOptionChainUnderlyingInsertIndex,
  formatNetPosition,
} from './chain-rows';
import { patchOptionChainModelWithGreeks } from './greeks-patch';
import { LiveOptionChain } from './live-option-chain';
import { patchOptionChainModelWithCtpMarketData } from './tick-patch';

const CALL = { cc: 'm2511-C-3000', b: 20, a: 21, l: 20, c: 0.01, p: 10, iv: 18, o: 50, v: 4 };
const chain = (exp: string, strikes: object) => ({ exp, s: strikes }) as never;
const snapshot = (chains: Record<string, never>, underlying: object = { s: 'M2511', cc: 'm2511', l: 3010 }) =>
  ({ context: { i: { i: [underlying], c: chains } } }) as LiveMarketDto;

const build = (dto: LiveMarketDto | null, activeExpiration: string | null = '202511', expDate = '20251024') =>
  buildOptionChainModelFromSnapshot({
    activeExpiration,
    expirationOptions: [{ value: '202511', expDate }],
    snapshot: dto,
  });

const model = build(
  snapshot({
    M: chain('2511', { 3100: { c: { b: 5, o: 70 }, p: null }, 3000: { c: CALL }, 0: { c: CALL }, abc: {} }),
  }),
);
const tick = (fields: Partial<MarketTick>) =>
  new Map([['m2511-C-3000', { instrumentId: 'm2511-C-3000', openInterest: 60, ...fields } as MarketTick]]);
const quoteOf = ({ quotesByCode }: OptionChainModel, code = 'm2511-C-3000') => quotesByCode.get(code);

it('makes rows of the strikes, and keeps options without a code apart', () => {
  expect(model.staticRows).toEqual([
    { strike: 3000, callCode: 'm2511-C-3000', putCode: '' },
    { strike: 3100, callCode: 'row:C:3100', putCode: '' },
  ]);
  expect([model.optionContractCodes, model.maxOi]).toEqual([['m2511-C-3000'], 70]);
  expect([model.underlyingContractCode, model.underlyingQuote?.value]).toEqual(['m2511', 3010]);
  expect(build(snapshot({}, { cc: 'm2511', l: 0 })).underlyingQuote).toBeUndefined();
  expect(build(snapshot({ M: chain('2511', { 3000: { c: CALL } }) }), null).staticRows).toEqual([]);
});

test.each([
  ['2511', true],
  ['2025-11', true],
  ['20251024', true],
  ['2512', false],
  ['', false],
])('takes a chain dated %s for November: %s', (exp, expected) => {
  expect(matchesOptionChainExpiration({ exp: '202511', expDate: '20251024' }, exp)).toBe(expected);
});

it('does not take in the neighbour whose month is that of the expiry day', () => {
  const months = {
    M: chain('2511', { 3000: { c: CALL } }),
    N: chain('2510', { 9000: { c: { ...CALL, cc: 'm2510-C-9000' } } }),
  };
  expect(build(snapshot(months)).staticRows.map(({ strike }) => strike)).toEqual([3000]);
});

describe('ticks', () => {
  it('take an order off the board that the book no longer has', () => {
    const patched = patchOptionChainModelWithCtpMarketData(
      model,
      tick({ bidPrice1: 0, askPrice1: Number.MAX_VALUE, lastPrice: 11, volume: 5 }),
    );
    expect(quoteOf(patched)).toMatchObject({ bid: 0, ask: 0, last: 11, volume: 5, oiBeforeCtp: 50, oi: 60 });
    expect(quoteOf(patched)?.ctn).toBeCloseTo(0.1);
  });

  it('change nothing when they repeat themselves, or are of other contracts', () => {
    const first = patchOptionChainModelWithCtpMarketData(model, tick({ bidPrice1: 1 }));
    expect(patchOptionChainModelWithCtpMarketData(first, tick({ bidPrice1: 1 }))).toBe(first);
    expect(patchOptionChainModelWithCtpMarketData(model, new Map())).toBe(model);
  });

  it('find the largest open interest again when its holder falls', () => {
    const risen = patchOptionChainModelWithCtpMarketData(model, tick({ openInterest: 90 }));
    expect(risen.maxOi).toBe(90);
    expect(patchOptionChainModelWithCtpMarketData(risen, tick({ openInterest: 8 })).maxOi).toBe(70);
  });
});

describe('greeks', () => {
  const message = (fields: object) => ({ optiongreeks: { 'C:3000': fields, 'C:3100': { iv: 9 }, X: {} } });
  it('reach an option by its strike too, and leave out what they do not carry', () => {
    const patched = patchOptionChainModelWithGreeks({ greeks: message({ iv: 19, delta: null }), model });
    expect([quoteOf(patched)?.iv, quoteOf(patched)?.bid]).toEqual([19, 20]);
    expect(quoteOf(patched, 'row:C:3100')?.iv).toBe(9);
    expect(patchOptionChainModelWithGreeks({ greeks: message({ iv: 19 }), model: patched })).toBe(patched);
  });

  it('are unknown to a ticket where nobody knows the volatility', () => {
    const code = 'm2511-C-3000';
    const quoted = (iv?: number) => build(snapshot({ M: chain('2511', { 3000: { c: { ...CALL, iv } } }) }));
    const read = (iv?: number) => readGreeksSnapshot(quoted(iv), [code]).byInstrumentId.get(code);
    expect(read(18)).toEqual({ delta: 0, gamma: 0, vega: 0, theta: 0 });
    expect([read(100), read()]).toEqual([{}, {}]);
    // The ticket reads them anew when the volatility is lost or found.
    expect(greeksKey(quoted(100), [code])).not.toBe(greeksKey(quoted(18), [code]));
  });

  it('bring prices only where and while the exchange sends none', () => {
    const live = new LiveOptionChain();
    const bid = () => quoteOf(live.getSnapshot() as OptionChainModel)?.bid;
    const loadedAt = Date.now() - 1;
    live.rebuild(model, loadedAt, new Map());
    live.takeGreeks(message({ mbid: 22 }));
    expect(bid()).toBe(22);
    live.takeTicks(tick({ bidPrice1: 0 }));
    live.takeGreeks(message({ mbid: 23 }));
    expect(bid()).toBe(0);
    live.rebuild(model, loadedAt, tick({ bidPrice1: 24 }));
    expect(bid()).toBe(24);
    live.takeGreeks({ optiongreeks: { 'C:3100': { mbid: 6 } } });
    live.loseExchange();
    expect(bid()).toBe(23);
  });
});

test.each([
  [[100, 110, 120], 110, false, 1],
  [[100, 110, 120], 95, false, 0],
  [[100, 110, 120], 130, false, 3],
  [[120, 110, 100], 110, true, 1],
  [[120, 110, 100], 130, true, 0],
  [[120, 110, 100], 95, true, 3],
])('puts the underlying among %j at %d', (strikes, price, isDescending, index) => {
  expect(findOptionChainUnderlyingInsertIndex(strikes, price, isDescending)).toBe(index);
});

it('adds long and short lots up', () => {
  const held = (instrumentId: string, posDirection: string, position: number) =>
    ({ instrumentId, posDirection, position }) as Position;
  const positions = [held('a', 'LONG', 3), held('a', 'SHORT', 5), held('b', 'LONG', 2), held('c', 'LONG', 0)];
  const net = buildNetPositionsByInstrumentId({ ...positions } as never);
  expect(['a', 'b', 'c'].map((id) => formatNetPosition(net.get(id)))).toEqual(['-2', '+2', '']);
});
