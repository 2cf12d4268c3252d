import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { MarketDataDto } from '@/strategy-core/instruments/market-data';
import { createMarketData } from '@/strategy-core/test-market';
import { LIVE_RECOMPUTE_MS, LiveMarketData } from './LiveMarketData';

beforeEach(() => {
  vi.useFakeTimers({ now: 1000 });
});
afterEach(() => {
  vi.useRealTimers();
});

const greeks = (iv: number, expiry_month = '2506') => ({ expiry_month, optiongreeks: { 'C:100': { iv } } });
const volatilityOf = (dto: MarketDataDto | null, symbol = 'CU2506') => {
  const [series] = [dto?.context.i.c?.[symbol]].flat();
  return (series as { s: Record<string, { c?: { iv?: number } }> }).s['100']?.c?.iv;
};
const priceOf = (dto: MarketDataDto | null, symbol: string) =>
  dto?.context.i.i.find(({ s }) => s === symbol)?.l;

function open() {
  const market = new LiveMarketData('CU2506');
  const told = vi.fn();
  const stop = market.subscribe(told);
  market.takeLoaded(createMarketData(), 500);
  return { market, told, stop };
}

it('takes a burst of greeks over at once, with the latest of each month', () => {
  const { market, told } = open();
  const { epoch } = market.getSnapshot();
  told.mockClear();
  for (const iv of [30, 31, 32]) market.takeGreeks(greeks(iv));
  market.takeGreeks(greeks(40, '2507'));
  vi.advanceTimersByTime(LIVE_RECOMPUTE_MS);
  const { dto, epoch: next } = market.getSnapshot();
  expect([volatilityOf(dto), volatilityOf(dto, 'CU2507'), next - epoch]).toEqual([32, 40, 1]);
  expect(told).toHaveBeenCalledOnce();

  // Newer data go before older greeks.
  market.takeLoaded(createMarketData(), 2000);
  expect(volatilityOf(market.getSnapshot().dto)).toBe(25);
});

it('keeps what earlier messages said of options that the latest leaves out', () => {
  const { market } = open();
  market.takeGreeks(greeks(30));
  market.takeGreeks({ expiry_month: '2506', optiongreeks: { 'P:100': { iv: 28 }, 'C:100': { iv: null } } });
  vi.advanceTimersByTime(LIVE_RECOMPUTE_MS);
  expect(volatilityOf(market.getSnapshot().dto)).toBe(30);
  market.takeGreeks({ expiry_month: '2506', optiongreeks: { 'P:100': { iv: 27 } } });
  vi.advanceTimersByTime(LIVE_RECOMPUTE_MS);
  expect(volatilityOf(market.getSnapshot().dto)).toBe(30);
});

it('moves the present price with each tick and the middle of the chart with each whole object', () => {
  const { market } = open();
  const read = () => {
    const { domainPrice, spotPrice, spotDto, dto } = market.getSnapshot();
    return [domainPrice, spotPrice, priceOf(spotDto, 'CU2506'), priceOf(dto, 'CU2506')];
  };
  expect(read()).toEqual([undefined, undefined, undefined, 100]);
  market.takePrices(new Map([['CU2506', 101]]));
  market.takePrices(new Map([['CU2506', 102]]));
  expect(read()).toEqual([101, 102, 102, 100]);
  market.takePrices(new Map([['CU2507', 110]]));
  market.takeGreeks(greeks(30));
  vi.advanceTimersByTime(LIVE_RECOMPUTE_MS);
  expect(read()).toEqual([102, 102, 102, 102]);
  expect(priceOf(market.getSnapshot().dto, 'CU2507')).toBe(110);

  market.loseExchange();
  expect(read()).toEqual([undefined, undefined, 102, 100]);
});

it('is at rest when nobody looks', () => {
  const { market, stop } = open();
  market.takeGreeks(greeks(30));
  stop();
  expect(vi.getTimerCount()).toBe(0);
});
