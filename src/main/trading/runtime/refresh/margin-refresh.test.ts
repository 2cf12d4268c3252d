import { afterEach, expect, it, vi } from 'vitest';
import { TradingStore } from '@/ctp-trading/state/trading-store';
import { samplePosition } from '@/ctp-trading/testing/sample-records';
import { MINUTE_MS } from '@/shared-core/clock';
import { MarginRefresh } from './margin-refresh';

afterEach(() => vi.useRealTimers());

it.each([
  ['a sold option', { instrumentId: 'm2609-C-3400', posDirection: 'SHORT' }, '10:00', 1],
  ['one in the break', { instrumentId: 'm2609-C-3400', posDirection: 'SHORT' }, '10:20', 0],
  ['a bought one', { instrumentId: 'm2609-C-3400', posDirection: 'LONG' }, '10:00', 0],
  ['a sold future', { instrumentId: 'm2609', posDirection: 'SHORT' }, '10:00', 0],
  ['a closed one', { instrumentId: 'm2609-C-3400', posDirection: 'SHORT', position: 0 }, '10:00', 0],
] as const)('asks each minute for the margin of %s', (_what, position, time, times) => {
  vi.useFakeTimers({ now: Date.parse(`2026-03-18T${time}:00+08:00`) });
  const positions = { a: samplePosition(position) };
  const initialState = {
    isLoggedIn: true,
    wsStatus: 'connected',
    tradingDay: '20260318',
    positions,
  } as const;
  const refreshPositions = vi.fn();
  const refresh = new MarginRefresh({
    store: new TradingStore({ initialState }),
    queryManager: { hasPending: () => false },
    findClient: () => ({ refreshPositions }),
  });
  vi.advanceTimersByTime(MINUTE_MS);
  expect(refreshPositions).toHaveBeenCalledTimes(times);
  refresh.dispose();
});
