import { describe, expect, it } from 'vitest';
import type { Order } from '@/ctp-trading/records/order';
import { sampleInstrument, sampleOrder, sampleTrade } from '@/ctp-trading/testing/sample-records';
import { orderErrorStatusMessage } from '@/ctp-trading/vocabulary/order-error-contexts';
import type { OrderFailure } from '../events/trading-event-emitter';
import {
  describeCancellation,
  describeFill,
  getOrderUserFeedback,
  goodNewsNotification,
  orderErrorNotification,
} from './trading-feedback';

describe('order errors', () => {
  it('name the order, its codes read as those of a request', () => {
    const orderDetail = { direction: '0', offset: '3', volume: 2, price: 3500, instrumentId: 'rb2610' };
    const failure = {
      context: 'ErrRtnOrderAction',
      message: '撤单失败: 已成交',
      orderDetail,
    } as OrderFailure;
    const notification = orderErrorNotification(failure, '8001');
    expect(notification).toMatchObject({
      title: '撤单失败',
      presentation: 'toast',
      sound: 'newAlertNotification',
    });
    expect(notification.description.split('\n')).toEqual([
      '账号：8001',
      '合约：rb2610',
      '买卖：买',
      '开平：平今',
      '委托数量：2',
      '委托价格：3500.00',
      '详细状态：已成交',
    ]);
  });

  it.each([
    ['OrderRejected', undefined, '下单失败', 'toast', 'orderRejected'],
    ['ExecOrderAction', 'ABANDON', '弃权撤单失败', 'dialog', 'newAlertNotification'],
    ['ErrRtnExecOrderInsert', 'EXEC', '行权下单失败', 'toast', 'newAlertNotification'],
  ])('%s of %s is titled %s', (context, actionType, title, presentation, sound) => {
    const failure = { context, message: '', execOrderDetail: actionType && { actionType } } as OrderFailure;
    expect(orderErrorNotification(failure, '')).toMatchObject({ title, presentation, sound });
  });

  it('stay for longer when only they tell of an order', () => {
    const failure = {
      context: 'OrderInsert',
      message: '',
      errorCode: 'ORDER_SUBMISSION_UNKNOWN',
    } as OrderFailure;
    expect(orderErrorNotification(failure, '')).toMatchObject({ title: '委托状态未知', stays: true });
    expect(orderErrorNotification({ ...failure, errorCode: 'x' }, '')).not.toHaveProperty('stays');
  });

  it('have the same reason at every exchange, and only a refused order has one', () => {
    const orderDetail = { direction: '1', volume: 18, instrumentId: 'rb2610' };
    const reasonOf = (message: string, context = 'OrderRejected') =>
      orderErrorNotification({ context, message, orderDetail } as OrderFailure, '').refusal;
    expect(reasonOf('资金不足', 'OrderAction')).toBeUndefined();
    const refusal = { order: 'rb2610 卖 18手', reason: '资金不足' };
    for (const exchange of ['SHFE', 'DCE'])
      expect(reasonOf(`下单失败: 已撤单报单被拒绝${exchange}:资金不足`)).toEqual(refusal);
  });

  it.each([
    ['下单失败： ', '未知错误'],
    ['下单失败 资金不足', '下单失败 资金不足'],
    ['行权撤单失败:\t无权限', '无权限'],
    ['', '未知错误'],
  ])('%j says %j', (message, status) => {
    expect(orderErrorStatusMessage(message)).toBe(status);
  });
});

describe('order status', () => {
  it.each([
    [undefined, { status: 'SUBMITTED' }, 'orderSubmitted'],
    ['SUBMITTED', { status: 'SUBMITTED', volumeTraded: 1 }, undefined],
    ['SUBMITTED', { status: 'FILLED' }, 'orderFilled'],
    ['SUBMITTED', { status: 'CANCELED', statusMsg: '已撤单' }, 'orderCanceled'],
    ['SUBMITTED', { status: 'CANCELED', statusMsg: 'CTP拒绝' }, undefined],
    ['SUBMITTED', { status: 'UNKNOWN' }, undefined],
  ] as [Order['status'] | undefined, Partial<Order>, string | undefined][])(
    'after %s, %o is heard as %s',
    (before, fields, sound) => {
      const previous = before && sampleOrder({ status: before });
      const commit = { changed: true, current: sampleOrder(fields), ...(previous && { previous }) };
      expect(getOrderUserFeedback(commit)?.sound).toBe(sound);
    },
  );

  it('calls no lots cancelled that have traded', () => {
    const order = sampleOrder({ status: 'CANCELED', volume: 30, volumeTraded: 16 });
    expect(goodNewsNotification('cancellation', [describeCancellation(order)]).description).toBe(
      'rb2610 买 14手',
    );
  });

  it('tells of a fill in one line, with the decimals of its price step', () => {
    const trade = sampleTrade({ price: 3500.5, volume: 3 });
    expect(goodNewsNotification('fill', [describeFill(trade)]).description).toBe('rb2610 买 3手 @ 3500.50');
    const listed = [sampleInstrument({ priceTick: 0.005 })];
    expect(goodNewsNotification('fill', [describeFill(trade, listed)]).description).toBe(
      'rb2610 买 3手 @ 3500.500',
    );
  });

  it('adds up fills at one price, and names no more than can be read', () => {
    const fills = [1, 1, 2, 3, 4, 5, 6, 7, 8, 9].map((price) =>
      describeFill(sampleTrade({ price, volume: 2 })),
    );
    const lines = goodNewsNotification('fill', fills).description?.split('\n');
    expect([lines?.[0], lines?.length, lines?.at(-1)]).toEqual(['rb2610 买 4手 @ 1.00', 9, '另有 1 项']);
  });

  it('shares a notice with other good news, but not when a stop has closed a position', () => {
    const hasNews = (kind: 'fill' | 'stopFill') =>
      'news' in goodNewsNotification(kind, [describeFill(sampleTrade())]);
    expect([hasNews('fill'), hasNews('stopFill')]).toEqual([true, false]);
  });

  it('keeps two fills apart that read alike', () => {
    const [one, other] = ['1', '2'].map((tradeKey) =>
      goodNewsNotification('fill', [describeFill(sampleTrade({ tradeKey }))]),
    );
    expect(one?.description).toBe(other?.description);
    expect(one?.dedupKey).not.toBe(other?.dedupKey);
  });
});
