import { expect, it, vi } from 'vitest';
import type { ConditionalOrder } from '@/ctp-trading/records/conditional-order';
import { TradingStore } from '@/ctp-trading/state/trading-store';
import { StopOrderWatch } from './stop-order-watch';

const stop = (fields: Partial<ConditionalOrder> = {}) =>
  ({
    ...{ conditionalId: 'a', instrumentId: 'rb2610', side: 'SELL_STP', volume: 2, status: 'WAITING' },
    ...{ statusMsg: '', ...fields },
  }) as ConditionalOrder;
const refused = stop({ status: 'REJECTED', errorMsg: '可平数量不足' });

it.each<[string, (store: TradingStore) => void, string[]]>([
  ['is refused', (store) => store.upsertConditionalOrder(refused), ['rb2610 卖 2手：可平数量不足']],
  [
    'is refused while the session is away',
    (store) => {
      store.resetTradingSession();
      store.replaceConditionalOrders([refused]);
      store.upsertConditionalOrder({ ...refused, updatedAt: 'later' });
    },
    ['rb2610 卖 2手：可平数量不足'],
  ],
  [
    'was being sent when the link broke',
    (store) => store.upsertConditionalOrder(stop({ status: 'RECOVERY_REQUIRED' })),
    ['rb2610 卖 2手：断线时正在报单，请先核对真实委托'],
  ],
  ['is carried out', (store) => store.upsertConditionalOrder(stop({ status: 'TRIGGERED' })), []],
  [
    'had failed before anybody looked',
    (store) => store.upsertConditionalOrder({ ...refused, conditionalId: 'b' }),
    [],
  ],
])('tells once when a stop order %s', (_case, happen, expected) => {
  const store = new TradingStore();
  const publish = vi.fn();
  const watch = new StopOrderWatch(store, publish);
  store.upsertConditionalOrder(stop());
  happen(store);
  watch.dispose();
  expect(publish.mock.calls.map(([{ description }]) => description)).toEqual(expected);
});
