import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { ConditionalOrder } from '@/ctp-trading/records/conditional-order';
import { TradingStore } from '@/ctp-trading/state/trading-store';
import { sampleInstrument, sampleOrder, sampleTrade } from '@/ctp-trading/testing/sample-records';
import { RuntimeFeedback } from './runtime-feedback';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

const STOP = {
  conditionalId: 'a',
  instrumentId: 'rb2610',
  exchangeId: 'SHFE',
  side: 'SELL_STP',
  volume: 2,
  status: 'WAITING',
  enabled: true,
} as ConditionalOrder;
const ORDER = sampleOrder({ clientOrderId: 'theirs', direction: 'SHORT', volume: 2 });

function setUp(isAmending = () => false) {
  const store = new TradingStore();
  const publishFeedback = vi.fn();
  const feedback = new RuntimeFeedback({
    options: { publishFeedback },
    store,
    isLeaving: () => false,
    isAmending,
  });
  const told = () => publishFeedback.mock.calls.map(([notice]) => notice.title);
  return { store, feedback, told, publishFeedback };
}

it.each<[string, Partial<ConditionalOrder>, boolean, number, string]>([
  ['a stop whose record follows', { status: 'TRIGGERED', clientOrderId: 'theirs' }, false, 0, '条件单已成交'],
  ['another terminal, beside a waiting stop', {}, false, 500, '委托已成交'],
  ['the user himself, beside a waiting stop', {}, true, 0, '委托已成交'],
])('calls a fill by its name: %s', (_case, record, isOwn, wait, title) => {
  const { store, feedback, told } = setUp();
  store.upsertConditionalOrder(STOP);
  if (isOwn) {
    feedback.noteSent(['theirs']);
    store.upsertOrder(ORDER);
  }
  feedback.tellTrade(sampleTrade({ direction: 'SHORT' }));
  store.upsertOrder(ORDER);
  store.upsertConditionalOrder({ ...STOP, ...record });
  if (wait > 0) expect(told()).toEqual([]);
  vi.advanceTimersByTime(wait);
  expect(told()).toEqual([title]);
  vi.advanceTimersByTime(1000);
  expect(told()).toHaveLength(1);
});

it('tells of the first fill at once, and of those that follow in one notice', () => {
  const { store, feedback, publishFeedback } = setUp();
  store.updateInstruments([sampleInstrument({ priceTick: 0.005 })]);
  for (const tradeKey of ['1', '2', '3', '4']) feedback.tellTrade(sampleTrade({ tradeKey, volume: 1 }));
  // The catalogue goes with the session.
  store.reset();
  const told = () => publishFeedback.mock.calls.map(([{ description }]) => description);
  expect(told()).toEqual(['rb2610 买 1手 @ 3500.000']);
  vi.advanceTimersByTime(1000);
  expect(told().slice(1)).toEqual(['rb2610 买 3手 @ 3500.000']);
});

it('tells of fills before the refusal that has come after them', () => {
  const { feedback, told } = setUp();
  for (const tradeKey of ['1', '2']) feedback.tellTrade(sampleTrade({ tradeKey }));
  feedback.tellOrderError({ context: 'OrderRejected', message: '资金不足' }, '');
  vi.advanceTimersByTime(2000);
  expect(told()).toEqual(['委托已成交', '委托已成交', '下单失败']);
});

it.each([
  ['still to come', true, ['改单中']],
  ['there', false, []],
])('tells of a cancelled closing order whose replacement is %s after a moment', (_case, isLate, titles) => {
  let isAmending = true;
  const { store, feedback, told } = setUp(() => isAmending);
  store.upsertOrder({ ...ORDER, offset: 'CLOSE' });
  const cancelled = { ...ORDER, offset: 'CLOSE', status: 'CANCELED', statusMsg: '已撤单' } as const;
  feedback.tellOrderChange(store.upsertOrder(cancelled), 'realtime');
  isAmending = isLate;
  vi.advanceTimersByTime(500);
  expect(told()).toEqual(titles);
});

it('puts the end of a cancel that was repeated in the place of its warning', () => {
  const { store, feedback, publishFeedback } = setUp();
  const { current } = store.upsertOrder(ORDER);
  const orderDetail = { orderSysId: ' 101', exchangeId: '', instrumentId: 'rb2610' } as never;
  const failure = { context: 'OrderAction', message: '', orderDetail };
  feedback.tellOrderError(failure, '', { message: '撤单未确认，正在重试', isNews: true });
  const cancelled = { ...current, status: 'CANCELED', statusMsg: '已撤单' } as const;
  feedback.tellOrderChange(store.upsertOrder(cancelled), 'realtime');
  const [warning, end] = publishFeedback.mock.calls.map(([notice]) => notice);
  expect([warning.title, end.title]).toEqual(['撤单未完成', '撤单成功']);
  expect(end.id).toBe(warning.id);
  expect(end.id).toBeDefined();
});
