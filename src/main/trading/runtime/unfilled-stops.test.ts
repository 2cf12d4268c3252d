import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { DEFAULT_ACCOUNT } from '@/ctp-trading/records/account';
import type { AwaitedOrders } from '@/ctp-trading/records/awaited-orders';
import type { ConditionalOrder } from '@/ctp-trading/records/conditional-order';
import type { Order } from '@/ctp-trading/records/order';
import { withRealOrder } from '@/ctp-trading/records/stop-order-result';
import { TradingStore } from '@/ctp-trading/state/trading-store';
import { sampleOrder } from '@/ctp-trading/testing/sample-records';
import { setupStoreEventListeners } from '../events/store-event-listeners';
import { TradingEventEmitter } from '../events/trading-event-emitter';
import { UnfilledStops } from './unfilled-stops';

const STOP = {
  conditionalId: 'a',
  instrumentId: 'rb2610',
  exchangeId: 'SHFE',
  side: 'SELL_STP',
  volume: 10,
  timeInForce: 'GFD',
  status: 'TRIGGERED',
  clientOrderId: 'stop-1',
} as ConditionalOrder;
const ORDER = sampleOrder({ clientOrderId: 'stop-1', volume: 10, volumeTraded: 3, status: 'PART_FILLED' });

let kept: AwaitedOrders;
beforeEach(() => {
  vi.useFakeTimers();
  kept = { stops: [], execOrders: [] };
});
afterEach(() => vi.useRealTimers());

/** A terminal that is started at a time of a trading day, logs in, lives through what is reported, and ends. */
function run(
  tradingDay: string,
  time: string,
  orders: readonly Order[],
  ...later: [time: string, order?: Order][]
) {
  const emitter = new TradingEventEmitter();
  const store = new TradingStore();
  setupStoreEventListeners(emitter, store);
  const publish = vi.fn();
  const storage = {
    readAwaitedOrders: () => kept,
    saveAwaitedOrders: (_account: string, next: AwaitedOrders) => {
      kept = structuredClone(next);
    },
  };
  const watch = new UnfilledStops(emitter, store, storage, publish, () => emitter.emit('ordersQueried'));
  const account = { ...DEFAULT_ACCOUNT, accountId: '1' };
  vi.setSystemTime(`${time}+08:00`);
  store.setState({ tradingDay, account, isLoggedIn: true, orders });
  emitter.emit('bootstrapCompleted', {
    sessionGeneration: 1,
    bootstrapRevision: 1,
    refreshInstrumentCatalog: false,
  });
  emitter.emit('conditionalOrdersSnapshotReceived', { conditionalOrders: [STOP], recoveryRecheck: false });
  for (const [at, order] of later) {
    vi.setSystemTime(`${at}+08:00`);
    if (order) emitter.emit('orderUpdated', { order, eventSource: 'realtime' });
    else vi.advanceTimersByTime(60_000);
  }
  watch.dispose();
  return [
    store.getState().unfilledStops.length,
    ...publish.mock.calls.map(([{ title, description }]) => `${title} ${description}`),
  ];
}

const UNFILLED = '条件单未成交 rb2610 卖 10手：委托已随交易日结束，7 手未成交';
const UNKNOWN = '条件单状态未知 rb2610 卖 10手：委托已随交易日结束，离线前尚有 7 手未成交，请核对持仓';
const ended = (status: Order['status'], updateTime: string): Order => ({
  ...ORDER,
  status,
  updateTime,
  statusMsg: '已撤单',
});

it.each<[string, [string, Order?][], string[], string[]]>([
  ['was still working after the close', [['2026-01-05T15:05:00']], [], [UNFILLED]],
  ['was last seen before the close', [['2026-01-05T14:58:00']], [], [UNKNOWN]],
  ['is ended by the exchange', [['2026-01-05T15:01:00', ended('CANCELED', '15:00:30')]], [UNFILLED], []],
  ['was cancelled before the close', [['2026-01-05T15:01:00', ended('CANCELED', '14:20:00')]], [], []],
  ['got the rest', [['2026-01-05T14:20:00', ended('FILLED', '14:20:00')]], [], []],
])('tells once of a stop whose order %s', (_case, later, sameDay, nextDay) => {
  const isLeft = sameDay.length + nextDay.length;
  expect(run('20260105', '2026-01-05T10:00:00', [ORDER], ...later)).toEqual([sameDay.length, ...sameDay]);
  expect(run('20260106', '2026-01-05T21:05:00', [])).toEqual([isLeft, ...nextDay]);
  expect(run('20260106', '2026-01-06T09:05:00', [])).toEqual([isLeft]);
});

it('knows on later days that the order of a stop was refused, of which the user has been told at once', () => {
  const statusMsg = '已撤单报单被拒绝';
  const refused: Order = { ...ORDER, status: 'CANCELED', volumeTraded: 0, statusMsg };
  expect(run('20260105', '2026-01-05T10:00:00', [refused], ['2026-01-05T15:05:00'])).toEqual([0]);
  expect(run('20260106', '2026-01-05T21:05:00', [])).toEqual([1]);
  expect(withRealOrder(STOP, [], kept.unfilledStops).errorMsg).toBe(statusMsg);
});
