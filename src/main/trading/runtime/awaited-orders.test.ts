import { expect, it, vi } from 'vitest';
import type { AwaitedOrders } from '@/ctp-trading/records/awaited-orders';
import type { Instrument } from '@/ctp-trading/records/catalog';
import type { ConditionalOrder } from '@/ctp-trading/records/conditional-order';
import type { ExecOrder } from '@/ctp-trading/records/exec-order';
import { TradingStore } from '@/ctp-trading/state/trading-store';
import { TradingEventEmitter } from '../events/trading-event-emitter';
import { AwaitedOrdersWatch } from './awaited-orders';

const stop = (fields: Partial<ConditionalOrder> = {}) =>
  ({
    conditionalId: 'a',
    instrumentId: 'rb2610',
    side: 'SELL_STP',
    volume: 2,
    status: 'WAITING',
    enabled: true,
    errorMsg: '',
    statusMsg: '',
    ...fields,
  }) as ConditionalOrder;

/** A terminal that is started, sees its stops after the login, and ends. */
function createAccount() {
  let kept: AwaitedOrders = { stops: [], execOrders: [] };
  const storage = {
    readAwaitedOrders: () => kept,
    saveAwaitedOrders: (_account: string, orders: AwaitedOrders) => {
      kept = structuredClone(orders);
    },
  };
  return (
    stops: readonly ConditionalOrder[],
    meanwhile = (_emitter: TradingEventEmitter, _store: TradingStore) => {},
  ) => {
    const emitter = new TradingEventEmitter();
    const store = new TradingStore();
    const publish = vi.fn();
    const watch = new AwaitedOrdersWatch(emitter, store, storage, publish);
    store.setState({ isLoggedIn: true, isInitializing: false, currentSiteId: 's' });
    store.setState({ account: { ...store.getState().account, accountId: '1' } });
    store.replaceConditionalOrders(stops);
    emitter.emit('conditionalOrdersSnapshotReceived', { conditionalOrders: stops, recoveryRecheck: false });
    meanwhile(emitter, store);
    watch.dispose();
    // Windows drop what comes twice.
    const shown = new Map(
      publish.mock.calls.map(([notice]) => [notice.dedupKey ?? notice.description, notice]),
    );
    return [...shown.values()].map(({ description }) => description as string);
  };
}

it.each<[string, ConditionalOrder[], string[]]>([
  ['goes on waiting', [stop()], []],
  ['has fired', [stop({ status: 'TRIGGERED' })], ['rb2610 卖 2手：离线期间已触发，请核对持仓和委托']],
  ['has failed', [stop({ status: 'REJECTED', errorMsg: '可平不足' })], ['rb2610 卖 2手：可平不足']],
  ['is gone', [], ['rb2610 卖 2手：条件单已不在柜台，请核对持仓']],
])('tells once after a start when a stop %s', (_case, after, expected) => {
  const run = createAccount();
  expect(run([stop()])).toEqual([]);
  expect(run(after)).toEqual(expected);
  expect(run(after)).toEqual([]);
});

it('tells once of an exercise that failed after the close, and of none that was refused at once', () => {
  const run = createAccount();
  const order = (execResult: string, submitStatus = 'ACCEPTED') =>
    ({
      instrumentId: 'm2609-C-3400',
      insertTime: '14:00:00',
      volume: 3,
      execResult,
      submitStatus,
    }) as ExecOrder;
  const report = (execOrder: ExecOrder) => (emitter: TradingEventEmitter) =>
    emitter.emit('execOrderUpdated', { execOrder, eventSource: 'query' });
  expect(run([], report(order('NO_EXEC')))).toEqual([]);
  expect(run([], report(order('NO_DEPOSIT')))).toEqual(['m2609-C-3400 3手：资金不足']);
  expect(run([], report(order('NO_DEPOSIT')))).toEqual([]);
  run([], report(order('NO_EXEC', 'INSERT_REJECTED')));
  expect(run([], report(order('NO_POSITION')))).toEqual([]);
});

it('tells at a login of each exercise that has failed since, also when two read alike', () => {
  const run = createAccount();
  const logIn = (execResult: string) => (_emitter: TradingEventEmitter, store: TradingStore) => {
    for (const insertTime of ['14:00:00', '14:01:00']) {
      const order = { instrumentId: 'm2609-C-3400', volume: 3, insertTime, execOrderSysId: insertTime };
      store.upsertExecOrder({ ...order, execResult, submitStatus: 'ACCEPTED' } as ExecOrder);
    }
    store.updateLoginStatus(true, false);
  };
  expect(run([], logIn('NO_EXEC'))).toEqual([]);
  expect(run([], logIn('NO_DEPOSIT'))).toEqual(Array(2).fill('m2609-C-3400 3手：资金不足'));
  expect(run([], logIn('NO_DEPOSIT'))).toEqual([]);
});

it('tells once when a contract ends under a session that goes on', () => {
  const run = createAccount();
  const list = (...ids: string[]) => ids.map((instrumentId) => ({ instrumentId }) as Instrument);
  const turnDay = (_emitter: TradingEventEmitter, store: TradingStore) => {
    const { instrumentCatalogStatus } = store.getState();
    store.setState({
      instruments: list('rb2611'),
      instrumentCatalogStatus: {
        ...instrumentCatalogStatus,
        source: 'network',
        loading: false,
        stale: false,
      },
    });
  };
  expect(run([stop()], turnDay)).toEqual(['rb2610 卖 2手：已下市，条件单已失效']);
  expect(run([stop()], turnDay)).toEqual([]);
});
