/*
 * Checks how a stop that has gone out is judged by the fate of its order. Sample orders are
 * matched against one fixed stop, first to see whether it counts as failed, then to tell whose
 * fill a trade is.
 */
import { expect, it } from 'vitest';
import { sampleOrder, sampleTrade } from '../testing/sample-records';
import { type ConditionalOrder, hasStopFailed } from './conditional-order';
import type { Order } from './order';
import { isFillOfStop, withRealOrder } from './stop-order-result';

const SENT = {
  conditionalId: 'a',
  instrumentId: 'rb2610',
  exchangeId: 'SHFE',
  volume: 2,
  timeInForce: 'GFD',
  status: 'TRIGGERED',
  clientOrderId: 'stop-1',
  orderSysId: '101',
  statusMsg: '',
} as ConditionalOrder;
const REFUSED: Partial<Order> = {
  volume: 2,
  clientOrderId: 'stop-1',
  status: 'CANCELED',
  statusMsg: '已撤单报单被拒绝SHFE:价格跌破跌停板',
};

// An order cancelled at 1 of 2 lots only changes the stop's statusMsg, so the stop has not failed;
// at 0 lots errorMsg is set. A GFD stop comes back unchanged from a plain cancel.
it.each<[string, Partial<Order>, Partial<ConditionalOrder>, boolean]>([
  ['refused by the exchange', {}, {}, true],
  ['refused, and known by its number alone', { clientOrderId: '7' }, {}, true],
  ['refused, of another day', { clientOrderId: '7', volume: 3 }, {}, false],
  ['refused, under the same number as one of the user himself', { clientOrderId: 'own' }, {}, false],
  ['refused, of another contract', { instrumentId: 'hc2610' }, {}, false],
  ['cancelled by the user', { statusMsg: '已撤单' }, {}, false],
  ['not to rest, and without a taker', { statusMsg: '已撤单' }, { timeInForce: 'FAK' }, true],
  [
    'not to rest, and traded in part',
    { statusMsg: '已撤单', volumeTraded: 1 },
    { timeInForce: 'FAK' },
    false,
  ],
  ['still working', { status: 'SUBMITTED', statusMsg: '未成交' }, {}, false],
])('a stop whose order is %s', (_case, order, stop, hasFailed) => {
  const told = withRealOrder({ ...SENT, ...stop }, [sampleOrder({ ...REFUSED, ...order })]);
  expect(hasStopFailed(told)).toBe(hasFailed);
});

it('tells a fill of a stop from one of the user himself', () => {
  const orders = [
    sampleOrder({ orderSysId: '101', clientOrderId: 'stop-1', volume: 2 }),
    sampleOrder({ orderSysId: '102', clientOrderId: 'own', volume: 2 }),
  ];
  // Order 102 agrees with the stop in contract and volume, so only its ids, "own" and "102"
  // against "stop-1" and "101", keep its fill apart.
  const isOfStop = (orderSysId: string) => isFillOfStop(sampleTrade({ orderSysId }), [SENT], orders);
  expect([isOfStop('101'), isOfStop('102')]).toEqual([true, false]);
});
