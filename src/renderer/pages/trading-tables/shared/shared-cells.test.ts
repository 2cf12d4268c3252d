// @vitest-environment happy-dom
import type { MouseEvent } from 'react';
import { describe, expect, it } from 'vitest';
import { sampleInstrument, sampleOrder, sampleTrade } from '@/ctp-trading/testing/sample-records';
import { pendingOrders, sortedOrders, sortedTrades } from './newest-first';
import { priceDecimals, readRecordedPrice } from './price-decimals';
import { createDoubleClickReader } from './row-clicks';

describe('newest first', () => {
  const TIMES = ['14:59:59', '21:00:00', '09:00:00', '', '02:29:00', '23:59:59', '00:00:00'];
  const SORTED = ['', '14:59:59', '09:00:00', '02:29:00', '00:00:00', '23:59:59', '21:00:00'];

  it('puts the night session before the day, and what has no time yet on top', () => {
    const orders = TIMES.map((orderTime) => sampleOrder({ orderTime }));
    expect(sortedOrders(orders).map(({ orderTime }) => orderTime)).toEqual(SORTED);
    const trades = TIMES.map((tradeTime) => sampleTrade({ tradeTime }));
    expect(sortedTrades(trades).map(({ tradeTime }) => tradeTime)).toEqual(SORTED);
  });

  it('leaves orders of one second as they stand, and ended ones out of the pending', () => {
    const statuses = ['SUBMITTED', 'FILLED', 'PART_FILLED', 'CANCELED', 'UNKNOWN'] as const;
    const orders = statuses.map((status) => sampleOrder({ status }));
    expect(sortedOrders(orders)).toEqual(orders);
    expect(pendingOrders(orders).map(({ status }) => status)).toEqual(['SUBMITTED', 'PART_FILLED']);
  });
});

describe('recorded prices', () => {
  it.each([
    ['rb2610', 1, 2],
    ['T2612', 0.005, 3],
    ['unknown', 0.002, undefined],
  ])('%s with a step of %d shows %s decimals', (instrumentId, priceTick, decimals) => {
    const instruments = [sampleInstrument({ instrumentId: instrumentId.replace('unknown', 'x'), priceTick })];
    expect(priceDecimals(instrumentId, { instruments, products: [] })).toBe(decimals);
  });

  it.each([
    ['rb2610', 3500, 3500],
    ['rb2610', 0, null],
    ['rb2610', -15, null],
    ['rb2610', Number.MAX_VALUE, null],
    ['SP m2605&m2609', -15, -15],
    ['SP m2605&m2609', 0, 0],
    ['SP m2605&m2609', 1e20, null],
  ])('%s at %d is %s', (instrumentId, price, shown) => {
    expect(readRecordedPrice(price, instrumentId)).toBe(shown);
  });
});

it('knows a double click by its row, and leaves those on controls alone', () => {
  const read = createDoubleClickReader();
  const row = document.createElement('tr');
  const button = row.appendChild(document.createElement('button'));
  const click = (detail: number, id: string, target: Element = row) =>
    read({ detail, target } as unknown as MouseEvent, id);
  expect([click(1, 'a'), click(2, 'a'), click(3, 'a')]).toEqual([false, true, false]);
  expect([click(1, 'a'), click(2, 'b')]).toEqual([false, false]);
  expect([click(1, 'a'), click(2, 'a', button)]).toEqual([false, false]);
});
