import os from 'node:os';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { ConditionalOrder } from '@/ctp-trading/records/conditional-order';
import type { TradingStatePatch } from '@/ctp-trading/state/trading-state';
import { TradingStore } from '@/ctp-trading/state/trading-store';
import { parseDateTime } from '@/shared-core/clock';
import { SleepWatch } from './sleep-watch';

const LOOK_MS = 10_000;
let uptimeMs: number;

beforeEach(() => {
  vi.useFakeTimers();
  uptimeMs = 0;
  vi.spyOn(os, 'uptime').mockImplementation(() => uptimeMs / 1000);
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

interface Circumstances {
  readonly instrumentId?: string;
  readonly state?: TradingStatePatch;
  readonly whileAsleep?: (store: TradingStore) => void;
  /** The computer has stayed awake: its clock was moved. */
  readonly isAwake?: boolean;
}

/** What a user reads whose terminal has looked for the last time at `from`, and then not before `to`. */
function sleep(from: string, to: string, how: Circumstances): string[] {
  vi.setSystemTime(parseDateTime(from) - LOOK_MS);
  const store = new TradingStore();
  const { instrumentId = 'rb2610', state, whileAsleep, isAwake } = how;
  const stop = { conditionalId: 'a', instrumentId, status: 'WAITING', enabled: true } as ConditionalOrder;
  store.setState({ isLoggedIn: true, tradingDay: '20260105', conditionalOrders: [stop], ...state });
  const publish = vi.fn();
  const watch = new SleepWatch(store, publish, { account: { siteId: 's', userId: '88001688' } });
  const stayAwake = () => {
    uptimeMs += LOOK_MS;
    vi.advanceTimersByTime(LOOK_MS);
  };
  stayAwake();
  const goneMs = parseDateTime(to) - LOOK_MS - Date.now();
  if (!isAwake) uptimeMs += goneMs;
  vi.setSystemTime(Date.now() + goneMs);
  whileAsleep?.(store);
  for (let looks = 0; looks < 3; looks += 1) stayAwake();
  watch.dispose();
  expect(vi.getTimerCount()).toBe(0);
  return publish.mock.calls.map(([{ description }]) => description);
}

const told = (period: string) => [`88001688：电脑休眠，${period} 期间 1 个条件单未监控，请核对持仓`];
const SWITCHED_OFF = { instrumentId: 'rb2610', status: 'WAITING', enabled: false } as ConditionalOrder;
const AFTERNOON = ['2026-01-05T14:14', '2026-01-05T14:50'] as const;
const AFTER_CLOSE = ['2026-01-05T15:00', '2026-01-06T08:50'] as const;

it.each<[string, readonly [string, string], Circumstances, string[]]>([
  ['in a session', AFTERNOON, {}, told('14:14 至 14:50')],
  ['through a whole session', ['2026-01-05T08:50', '2026-01-05T11:35'], {}, told('08:50 至 11:35')],
  ['over night', ['2026-01-05T14:50', '2026-01-06T09:05'], {}, told('01-05 14:50 至 01-06 09:05')],
  ['in a night session', AFTER_CLOSE, {}, told('01-05 15:00 至 01-06 08:50')],
  ['in a night without a session of its product', AFTER_CLOSE, { instrumentId: 'IF2604' }, []],
  ['at lunch', ['2026-01-05T11:30', '2026-01-05T13:30'], {}, []],
  ['at a weekend', ['2026-01-10T10:00', '2026-01-12T08:50'], { state: { tradingDay: '20260112' } }, []],
  ['on a holiday', ['2026-01-02T10:00', '2026-01-02T11:00'], {}, []],
  ['less than a minute', ['2026-01-05T14:14', '2026-01-05T14:15'], {}, []],
  ['while its session ends', AFTERNOON, { whileAsleep: (store) => store.reset() }, told('14:14 至 14:50')],
  ['after its session has gone', AFTERNOON, { state: { isLoggedIn: false } }, []],
  ['with its stop switched off', AFTERNOON, { state: { conditionalOrders: [SWITCHED_OFF] } }, []],
  ['only by its clock', AFTERNOON, { isAwake: true }, []],
])('a computer that sleeps %s', (_when, [from, to], how, expected) => {
  expect(sleep(from, to, how)).toEqual(expected);
});
