// @vitest-environment happy-dom
import { renderHook } from '@testing-library/react';
import { afterEach, describe, expect, it, vi } from 'vitest';
import { sampleOrder, sampleTrade } from '@/ctp-trading/testing/sample-records';
import { reuseTradeOrderPriceIndex } from '../../../shared/trading/provider/trade-order-price-index';
import { createTradeRowReader, totalTrades } from './trade-row';
import { useCompleteTrades } from './use-complete-trades';

/**
 * Mock factories are hoisted above the imports, so the spy they use has to be hoisted too. It is
 * one function for all renders, which keeps the hook's effect from restarting.
 */
const refreshTrades = vi.hoisted(() => vi.fn());
vi.mock('../../../shared/trading/provider/hooks', () => ({
  useCtpTradingActions: () => ({ refreshTrades }),
}));

const KNOWN = { commissionAvailable: true, closeProfitAvailable: true, closeProfitByTradeAvailable: true };

describe('rows', () => {
  it('find their order at their own exchange, and stay the same while neither changes', () => {
    const orders = [sampleOrder({ price: 3500 }), sampleOrder({ exchangeId: 'DCE', price: 2900 })];
    // The third trade names an order that is not in the list, hence the null below.
    const trades = [sampleTrade(), sampleTrade({ exchangeId: 'DCE' }), sampleTrade({ orderSysId: '7' })];
    const index = reuseTradeOrderPriceIndex(orders, new Map());
    const read = createTradeRowReader();
    const rows = read(trades, index);
    expect(rows.map(({ orderPrice }) => orderPrice)).toEqual([3500, 2900, null]);

    // Cloned orders are equal but not identical; the index must still come back as the same
    // object.
    expect(reuseTradeOrderPriceIndex(structuredClone(orders), index)).toBe(index);
    // Only the first order changes, from 3500 to 3501, so only the first row may be a new object.
    const amended = reuseTradeOrderPriceIndex([{ ...orders[0]!, price: 3501 }, orders[1]!], index);
    const next = read(trades, amended);
    expect(next.map((row, position) => row === rows[position])).toEqual([false, true, true]);
  });

  it('of a combination’s legs show its own price, which may be below 0', () => {
    const orders = [sampleOrder({ instrumentId: 'SP rb2610&rb2701', price: -15 })];
    // The trade is for one leg, while the order's instrument is the whole combination; the price
    // must be read by the latter.
    const [row] = createTradeRowReader()([sampleTrade()], reuseTradeOrderPriceIndex(orders, new Map()));
    expect(row?.orderPrice).toBe(-15);
  });

  it('add up what is known', () => {
    // The second trade carries a profit of 99 without the flag that says it is available, so it
    // must not be counted.
    const trades = [
      sampleTrade({ ...KNOWN, commission: 2, closeProfit: -30, volume: 2 }),
      sampleTrade({ commissionAvailable: true, commission: 1, closeProfit: 99 }),
    ];
    // Takes the last trades of the list: 2 means both, 1 only the one without a known profit.
    const total = (count: number) => totalTrades(createTradeRowReader()(trades.slice(-count), new Map()));
    // Commission is 2 + 1 = 3, and profit stays at -30. Profit by trade is 0, not null, because
    // the first trade knows it.
    expect(total(2)).toEqual({ volume: 3, commission: 3, closeProfit: -30, closeProfitByTrade: 0 });
    expect(total(1)).toMatchObject({ commission: 1, closeProfit: null });
  });
});

describe('what a fill has cost and won', () => {
  afterEach(() => vi.useRealTimers());

  it('is asked for until it is there, less and less often', () => {
    vi.useFakeTimers();
    // Has no profit flags, yet counts as complete, since an opening fill needs only its
    // commission.
    const opening = sampleTrade({ commissionAvailable: true });
    const closing = sampleTrade({ commissionAvailable: true, offset: 'CLOSE' });
    const { rerender } = renderHook(({ trades }) => useCompleteTrades(trades), {
      initialProps: { trades: [opening] },
    });
    expect(refreshTrades).not.toHaveBeenCalled();
    rerender({ trades: [closing, opening] });
    // Calls come at once, after 5 s and after 10 s more, which makes three at 15 s.
    vi.advanceTimersByTime(15_000);
    expect(refreshTrades).toHaveBeenCalledTimes(3);
    // The next pause is 20 s, so the fourth call would come at 35 s; the clock now stands at 30 s.
    vi.advanceTimersByTime(15_000);
    expect(refreshTrades).toHaveBeenCalledTimes(3);
    // Once the closing fill is complete the pending timer is cleared, and even ten minutes bring
    // no further call.
    rerender({ trades: [{ ...closing, ...KNOWN }, opening] });
    vi.advanceTimersByTime(600_000);
    expect(refreshTrades).toHaveBeenCalledTimes(3);
  });
});
