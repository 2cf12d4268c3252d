import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { formatOffset } from './order-offset';
import {
  buildCalendarDateRangeWindow,
  buildLeadingZeroProfitData,
  calculateSingleTradeProfitSeries,
  fetchProfitDataSeries,
  resolveTimeSeriesQueryRangeAndFrequency,
} from './profit-series';
import {
  buildSavedTradeSnapshot,
  createSimulatedTrade,
  isExpiredOverThirtyDays,
  isTradeExpired,
} from './saved-trades';
import {
  calculateDaysHeld,
  calculateItemGreeks,
  calculateMarkPrice,
  calculateTradeProfitMetrics,
} from './trade-metrics';
import type { SavedTrade, TradeItem } from './trade-types';

const NOW = Date.parse('2024-03-06T10:30:00+08:00');
beforeEach(() => {
  vi.useFakeTimers({ now: NOW, toFake: ['Date'] });
});
afterEach(() => {
  vi.useRealTimers();
});

const trade = (items: TradeItem[], change: Partial<SavedTrade> = {}): SavedTrade => ({
  code: 'A',
  created: '2024-03-05 10:30:00',
  expiration: '2024-05-08',
  strategy: { items },
  ...change,
});
const SOLD = { symbol: 'C', instr: 'M:202405:C:100', quantity: -1, multiplier: 10, basis: 10 };

describe('windows', () => {
  it('of calendar dates end now at the latest', () => {
    expect(buildCalendarDateRangeWindow({ startDate: '2024-03-05', endDate: '2024-03-06' })).toEqual({
      startTime: '2024-03-05 00:00:00',
      endTime: '2024-03-06 10:30:00',
    });
    for (const startDate of ['2024-03-07', 'soon']) {
      expect(() => buildCalendarDateRangeWindow({ startDate, endDate: '2024-03-06' })).toThrow(
        '无效的日期范围',
      );
    }
  });

  it('start no earlier than the first trade', () => {
    const resolve = (startTime: string, endTime: string, ...trades: SavedTrade[]) => {
      const { effectiveSessionRange, freq } = resolveTimeSeriesQueryRangeAndFrequency(trades, {
        startTime,
        endTime,
      });
      return [effectiveSessionRange.startTime, freq];
    };
    const later = trade([], { created: '2024-03-08 09:00:00' });
    expect(resolve('2024-03-04 00:00:00', '2024-03-20 10:30:00', later, trade([]))).toEqual([
      '2024-03-05 10:30:00',
      '30m',
    ]);
    expect(resolve('2024-03-06 00:00:00', '2024-03-07 00:00:00', trade([]))).toEqual([
      '2024-03-06 00:00:00',
      '5m',
    ]);
    expect(resolve('2024-03-04 00:00:00', '2024-03-20 00:00:00')).toEqual(['2024-03-04 00:00:00', '60m']);
  });

  it('are led by zeros of the day session', () => {
    const times = (start: string, until: string, freq: string) =>
      buildLeadingZeroProfitData({ startTime: `2024-03-0${start}` }, `2024-03-0${until}`, freq).map(
        ({ time }) => time.slice(8, 16),
      );
    expect(times('4 09:00:00', '4 10:30:00', '30m')).toEqual(['04 09:00', '04 09:30', '04 10:00']);
    expect(times('1 14:30:00', '4 09:30:00', '30m')).toEqual(['01 14:30', '01 15:00', '04 09:00']);
    expect(times('4 09:00:00', '4 09:00:00', '30m')).toEqual([]);
    expect(times('4 09:00:00', '5 09:00:00', '1D')).toEqual(['04 09:00']);
  });
});

describe('a profit series', () => {
  const requestedSessionRange = { startTime: '2024-03-05 09:30:00', endTime: '2024-03-06 10:30:00' };
  const held = trade([{ symbol: 'M2405', instr: 'M:202405', quantity: 2, multiplier: 10, basis: 100 }]);
  const results = [
    { type: 'future', productUnd: 'M', exp: '202405', price_series: [['2024-03-05 10:30:00', 101]] },
  ];

  it('asks for the instruments of the trades', async () => {
    const queryFn = vi.fn(async () => ({ results }));
    const series = await fetchProfitDataSeries({ trades: [held, held], requestedSessionRange, queryFn });
    expect(queryFn).toHaveBeenCalledWith(
      expect.objectContaining({
        instruments: [{ type: 'future', productUnd: 'M', exp: '202405' }],
        freq: '5m',
        startTime: '2024-03-05 10:30:00',
      }),
    );
    expect(series.profitData.length).toBe(13);
    expect(series.profitData.at(-1)).toMatchObject({ time: '2024-03-05 10:30:00', totalProfit: 40 });
  });

  it('asks nothing for trades without legs', async () => {
    const queryFn = vi.fn();
    const series = await fetchProfitDataSeries({ trades: [trade([])], requestedSessionRange, queryFn });
    expect([series.profitData, queryFn.mock.calls]).toEqual([[], []]);
    expect(() => calculateSingleTradeProfitSeries(trade([]), [])).toThrow('该交易没有包含任何期权项');
    expect(calculateSingleTradeProfitSeries(held, results)).toEqual([
      { time: '2024-03-05 10:30:00', totalProfit: 20 },
    ]);
  });
});

describe('figures of a trade', () => {
  it.each([
    [{}, { C: { last: 0, mask: 10, mbid: 9 } }, null, 9.5],
    [{}, { C: { mbid: 9 } }, null, 9],
    [{}, { C: { last: 8, mask: 10, mbid: 9 } }, { C: 7 }, 7],
    [{ closedAt: 'x' }, { C: { last: 8 } }, { C: 7 }, 6],
    [{}, {}, null, null],
  ])('mark a leg: %j %j %j', (closed, current, expired, price) => {
    expect(calculateMarkPrice({ ...SOLD, close: 6 }, closed, current, expired)).toBe(price);
  });

  it('measure the profit against what was invested', () => {
    expect(calculateTradeProfitMetrics(trade([SOLD]), { C: { last: 8 } })).toEqual({
      initialInvestment: 100,
      tradeProfit: 20,
      tradeProfitRate: '20',
    });
    const free = { ...SOLD, symbol: 'P', basis: 0 };
    const disabled = { ...SOLD, enabled: false };
    const known = JSON.stringify({ items: [SOLD, free, disabled] });
    expect(
      calculateTradeProfitMetrics({ code: 'A', strategy: known }, { C: { last: 8 }, P: { last: 8 } })
        .tradeProfit,
    ).toBe(20);
  });

  it('scale greeks to money', () => {
    const greeks = calculateItemGreeks(SOLD, { fwd: 200, delta: 0.5, gamma: 0.01, vega: 2, theta: null });
    expect(greeks).toEqual({
      delta: -10,
      vega: -20,
      gamma: expect.closeTo(-0.4, 12),
      theta: expect.closeTo(0),
    });
  });

  it('count the days held', () => {
    expect(
      ['2024-03-05 23:00:00', '2024-03-06 00:00:00', '', 'x'].map((created) => calculateDaysHeld(created)),
    ).toEqual([2, 1, 0, 0]);
  });
});

describe('saved trades', () => {
  it('expire with the afternoon session', () => {
    expect(['2024-03-06', '2024-03-05', '20240205'].map(isTradeExpired)).toEqual([false, true, true]);
    expect(['2024-03-05', '2024-02-04'].map(isExpiredOverThirtyDays)).toEqual([false, true]);
  });

  it('take current or settlement prices as they need them', async () => {
    const trades = [
      trade([{ ...SOLD, quantity: -2 }]),
      trade([SOLD], { code: 'B', expiration: '2024-03-05' }),
      trade([{ ...SOLD, close: 1 }], { code: 'C', closedAt: '2024-03-05 11:00:00' }),
    ];
    const getCurrentPricesBatch = vi.fn(async () => ({ A: { C: { last: 8 } } }));
    const getExpiredPricesBatch = vi.fn(async () => ({ B: { C: 4 } }));
    const snapshot = await buildSavedTradeSnapshot(trades, { getCurrentPricesBatch, getExpiredPricesBatch });
    expect([getCurrentPricesBatch.mock.calls, getExpiredPricesBatch.mock.calls]).toEqual([
      [[['A']]],
      [[['B']]],
    ]);
    expect(snapshot.trades.map(({ tradeProfit, quantity }) => [tradeProfit, quantity])).toEqual([
      [40, 2],
      [60, 1],
      [90, 1],
    ]);
    expect(snapshot.totalSummary).toEqual({ totalProfit: 190, monthlyChangeRate: 47.5 });
    expect(snapshot.positions.map(({ code }) => code)).toEqual(['A']);
  });

  it('can be imagined', () => {
    const strategy = { symbol: 'M2405', isCashSecured: false, items: [] };
    const spec = { strategy, expiration: '2024-05-08', definitionId: 0 };
    expect(createSimulatedTrade(spec, '2024-03-01 09:00:00')).toMatchObject({
      created: '2024-03-01 09:00:00',
      strategy,
    });
  });
});

it('names order offsets', () => {
  expect(['close_today', 0, '2', '平仓', 'constructor'].map(formatOffset)).toEqual([
    '平今',
    '开仓',
    '2',
    '平仓',
    'constructor',
  ]);
});
