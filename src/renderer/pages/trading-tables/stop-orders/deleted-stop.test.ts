import { expect, it } from 'vitest';
import type { ConditionalOrder } from '@/ctp-trading/records/conditional-order';
import type { Order } from '@/ctp-trading/records/order';
import { withRealOrder } from '@/ctp-trading/records/stop-order-result';
import { sampleOrder } from '@/ctp-trading/testing/sample-records';
import { formatConditionalOrderStatus } from './conditional-order-state';
import { describeDeletedStop } from './deleted-stop';

const STOP = {
  instrumentId: 'rb2610',
  exchangeId: 'SHFE',
  status: 'TRIGGERED',
  enabled: true,
  volume: 20,
  clientOrderId: 'stop-1',
} as ConditionalOrder;
const WAITING = { ...STOP, status: 'WAITING', clientOrderId: undefined } as ConditionalOrder;

const orderOf = (fields: Partial<Order>) =>
  sampleOrder({ instrumentId: 'rb2610', exchangeId: 'SHFE', clientOrderId: 'stop-1', volume: 20, ...fields });
const SELLING = orderOf({ status: 'SUBMITTED', volumeTraded: 1 });
const FILLED = orderOf({ status: 'FILLED', volumeTraded: 20 });

it.each<[string, ConditionalOrder, boolean, Order[], string | undefined]>([
  ['is gone', WAITING, true, [], undefined],
  ['had been carried out long before', STOP, false, [FILLED], undefined],
  ['goes on selling', STOP, false, [SELLING], '剩余 19 手未成交'],
  ['was carried out before the click arrived', STOP, true, [FILLED], '成交 20/20 手'],
  ['was triggered before the click arrived, its order unknown', STOP, true, [], '核对其委托'],
])('a deleted stop that %s', (_case, stop, seemedToWait, orders, text) => {
  const notice = describeDeletedStop(stop, seemedToWait, orders);
  expect(notice?.description).toEqual(text && expect.stringContaining(text));
});

it.each([
  [SELLING, '成交 1/20', 'text-warning'],
  [orderOf({ status: 'SUBMITTED', volumeTraded: 0 }), '未成交', 'text-warning'],
  [FILLED, '已发送', 'text-zent-green'],
])('a stop reads as done only when its order is: %#', (order, label, color) => {
  expect(formatConditionalOrderStatus(withRealOrder(STOP, [order]))).toMatchObject({ label, color });
});
