import { describe, expect, it, vi } from 'vitest';
import { ORDER_SUBMISSION_BUSY, type OrderBatchResult } from '@/ctp-trading/orders/ctp-order-runtime';
import type { Order } from '@/ctp-trading/records/order';
import type { ReplaceCloseOrdersResult, RepriceOrderResult } from '@/ctp-trading/requests/change-order';
import type { PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import { sampleOrder } from '@/ctp-trading/testing/sample-records';
import { ctpError } from '@/ctp-trading/vocabulary/errors';
import { createAmendOrderTicketDraft } from '../ticket/single-ticket';
import type { LegOrder } from '../ticket/ticket-orders';
import { cancelAndDescribe, toCancelOrderInput } from './cancel-order';
import { findCloseReplaceCandidates } from './close-replace';
import { submitAmendOrder } from './submit-amendment';
import { submitCloseReplace } from './submit-close-replace';
import { submitNewOrders } from './submit-new-orders';
import type { TicketEnd } from './ticket-end';

/** How it ended, what became of the ticket, and what the user read. */
const tell = (end: TicketEnd) =>
  end.next === 'ask-to-replace'
    ? ['ask', end.candidate.activeOrders.length]
    : [
        end.fate,
        end.next,
        end.notice.title,
        end.notice.description,
        ...(end.notice.stays ? ['for longer'] : []),
      ];

const CLOSE: PlaceOrderInput = {
  instrumentId: 'rb2610',
  exchangeId: 'SHFE',
  direction: 'SHORT',
  offset: 'CLOSETODAY',
  price: 3500,
  volume: 3,
  hedgeFlag: 'SPECULATION',
};
const closing = (fields = {}) =>
  sampleOrder({ direction: 'SHORT', offset: 'CLOSETODAY', volume: 2, ...fields });

describe('new orders', () => {
  const legs = (count: number, input = CLOSE): LegOrder[] =>
    Array.from({ length: count }, (_, index) => ({ legId: String(index), kind: 'single', input }));
  const submit = async (orders: LegOrder[], codes: (string | null)[], working = [closing()]) => {
    const submitMany = async <Item>(items: readonly Item[]) => {
      const results = items.map((item, index) => {
        const code = codes[index];
        return {
          ...item,
          clientOrderId: code ? null : 'x',
          error: code ? ctpError(code, `(${code})`) : null,
        };
      });
      const submitted = codes.filter((code) => !code).length;
      return { status: 'failed', submitted, failed: 0, items: results } as unknown as OrderBatchResult<never>;
    };
    return tell(
      await submitNewOrders(orders, { submitMany: submitMany as never, readOrders: () => working }),
    );
  };
  const unknown = 'ORDER_SUBMISSION_UNKNOWN';

  it.each<[string, number, (string | null)[], unknown[]]>([
    ['one sent', 1, [null], ['sent', 'close', '委托已提交', 'rb2610']],
    ['a strategy sent', 2, [null, null], ['sent', 'close', '策略委托已提交', '2 个合约']],
    ['one refused', 1, ['x'], ['refused', 'close', '下单失败', 'rb2610: (x)']],
    [
      'a leg refused',
      2,
      [null, 'x'],
      ['refused', 'close', '部分委托未提交', '已提交 1 笔，其余：rb2610: (x)'],
    ],
    [
      'no answer',
      1,
      [unknown],
      ['unknown', 'close', '委托状态未知', 'rb2610: 订单提交状态未知，请先核对委托状态'],
    ],
    [
      'a leg refused, another without an answer',
      2,
      ['x', unknown],
      ['unknown', 'close', '委托状态未知', 'rb2610: 订单提交状态未知，请先核对委托状态\nrb2610: (x)'],
    ],
    ['lots held by another close order', 1, ['INSUFFICIENT_CLOSE_AVAILABLE'], ['ask', 1]],
  ])('%s', async (_name, count, codes, told) => {
    expect(await submit(legs(count), codes)).toEqual(told);
  });

  it('are named when some of several contracts were not taken', async () => {
    const orders = ['m2609', 'IF2604', 'rb2610', 'cu2605'].flatMap((instrumentId) =>
      legs(1, { ...CLOSE, instrumentId }),
    );
    const told = await submit(orders, [null, 'x', unknown, 'x']);
    expect(told.at(-1)).toBe(
      '已提交 1 笔，其余：rb2610: 订单提交状态未知，请先核对委托状态\nIF2604、cu2605: (x)',
    );
  });

  it.each([
    ['order-rejected', 'close'],
    // Nothing was tried: what was typed is wanted again.
    [ORDER_SUBMISSION_BUSY, 'stay'],
  ])('are not sent again because a call has thrown "%s"; their ticket: %s', async (code, next) => {
    const submitMany = vi.fn().mockRejectedValue(ctpError(code, '(x)'));
    const end = await submitNewOrders(legs(1), { submitMany, readOrders: () => [] });
    expect(tell(end)).toEqual(['refused', next, '下单失败', 'rb2610: (x)']);
    expect(submitMany).toHaveBeenCalledOnce();
  });

  it('words the refusal of a lock in its own way', async () => {
    const lock = legs(1, { ...CLOSE, offset: 'OPEN', operation: 'LOCK' });
    expect((await submit(lock, ['MIGRATION_REQUIRED'])).at(-1)).toMatch(/暂不能提交锁仓$/);
    expect((await submit(legs(1), ['MIGRATION_REQUIRED'])).at(-1)).toMatch(/暂不能提交订单$/);
  });
});

describe('the orders that may give way to a refused close order', () => {
  it.each([
    ['one for the same lots', {}, true],
    ['one for earlier lots', { offset: 'CLOSEYESTERDAY' }, false],
    ['one of the other side', { direction: 'LONG' }, false],
    ['one that opens', { offset: 'OPEN' }, false],
    ['one of another hedge flag', { hedgeFlag: 'HEDGE' }, false],
    ['one that has traded', { volumeTraded: 2 }, false],
    ['one that has ended', { status: 'CANCELED' }, false],
    ['one without a number of the exchange', { orderSysId: ' ' }, false],
  ] as const)('%s: %s', (_name, fields, mayGiveWay) => {
    expect(findCloseReplaceCandidates(CLOSE, [closing(fields)])).toHaveLength(mayGiveWay ? 1 : 0);
  });

  it('may be of another terminal, which closes earlier lots with the plain offset', () => {
    const order = closing({ offset: 'CLOSE' });
    const found = (['CLOSEYESTERDAY', 'CLOSETODAY'] as const).map(
      (offset) => findCloseReplaceCandidates({ ...CLOSE, offset }, [order]).length,
    );
    expect(found).toEqual([1, 0]);
  });

  it('are of either kind where the exchange knows only one', () => {
    const order = closing({ exchangeId: 'DCE', offset: 'CLOSE' });
    expect(findCloseReplaceCandidates({ ...CLOSE, exchangeId: 'DCE' }, [order])).toHaveLength(1);
  });
});

describe('an amendment', () => {
  const original = sampleOrder({ volume: 5, volumeTraded: 1, status: 'PART_FILLED' });
  const ticket = createAmendOrderTicketDraft({
    accountName: '',
    instrumentName: '',
    remainingVolume: 4,
    tradedVolume: 1,
    priceStep: 1,
    input: { ...CLOSE, price: 3510, volume: 4 },
    replaceCancelInput: toCancelOrderInput(original),
  });
  const order = 'rb2610 3手 @ 3510';

  it.each<[RepriceOrderResult, unknown[]]>([
    [{ status: 'submitted', clientOrderId: 'x', volume: 3 }, ['sent', 'close', '改单已提交', order]],
    [
      { status: 'cancel-not-sent' },
      ['refused', 'stay', '改单未执行', 'rb2610: 撤单请求未发送，原委托保持不变'],
    ],
    [
      { status: 'cancel-timeout' },
      ['refused', 'stay', '撤单结果未确认', expect.stringMatching(/因此未发送新委托/)],
    ],
    [{ status: 'original-filled' }, ['refused', 'close', '原委托已全部成交', expect.anything()]],
    [
      { status: 'original-filled', cancelledVolume: 3 },
      ['refused', 'close', '原委托已成交到所填数量', 'rb2610: 其余 3 手已撤，未发送新委托'],
    ],
    [
      { status: 'replacement-not-sent', volume: 3, errorMessage: '资金不足' },
      ['refused', 'close', '新委托未提交', 'rb2610: 原委托已撤：资金不足', 'for longer'],
    ],
    [
      { status: 'replacement-unknown', clientOrderId: 'x', volume: 3, errorMessage: '请先核对' },
      ['unknown', 'close', '委托状态未知', `原委托已撤，新委托 ${order}：请先核对`],
    ],
  ])('%o', async (result, told) => {
    const repriceOrder = vi.fn().mockResolvedValue(result);
    expect(tell(await submitAmendOrder(ticket, { repriceOrder, readOrders: () => [] }))).toEqual(told);
    expect(repriceOrder).toHaveBeenCalledExactlyOnceWith({
      cancelInput: toCancelOrderInput(original),
      newPrice: 3510,
      replacementVolume: 4,
      tradedVolume: 1,
      ...ticket.replaceIntent,
    });
  });

  it.each([
    ['works on', original, 'stay'],
    ['is another exchange’s', { ...original, exchangeId: 'DCE' }, 'close'],
    ['has ended', { ...original, status: 'CANCELED' } as const, 'close'],
  ])('that fails stays open only while the order %s', async (_name, known, next) => {
    const repriceOrder = vi.fn().mockRejectedValue(new Error('改价失败: 该委托正在改价'));
    const end = await submitAmendOrder(ticket, { repriceOrder, readOrders: () => [known] });
    expect(tell(end)).toEqual(['refused', next, '改单失败', 'rb2610: 改价失败: 该委托正在改价']);
  });
});

describe('replacing close orders', () => {
  const several = [closing(), closing({ orderSysId: '102' })];
  const ids = { intentId: 'i', replacementClientOrderId: 'r' };
  const replace = async (
    activeOrders: ReturnType<typeof closing>[],
    result: object,
    newOrder = CLOSE,
    orders: readonly Order[] = [],
  ) => {
    const port = {
      repriceOrder: vi.fn(async () => result),
      replaceCloseOrders: vi.fn(async () => result),
      readOrders: () => orders,
    };
    const end = await submitCloseReplace({ newOrder, activeOrders, ...ids }, port as never);
    return { told: tell(end), ...port };
  };

  it('replaces one order by all that was confirmed, less what it gets meanwhile', async () => {
    const { told, repriceOrder } = await replace([closing({ volumeTraded: 1 })], {
      status: 'submitted',
      clientOrderId: 'x',
      volume: 2,
    } satisfies RepriceOrderResult);
    expect(told).toEqual(['sent', 'close', '平仓撤旧挂新已提交', 'rb2610 卖出平今 2手 @ 3500']);
    expect(repriceOrder).toHaveBeenCalledWith(
      expect.objectContaining({
        replacementVolume: 3,
        tradedVolume: 1,
        allowSamePrice: true,
        replacementClientOrderId: 'r',
      }),
    );
  });

  it('goes back to the ticket when the order in the way was cancelled meanwhile', async () => {
    const cancelled = closing({ status: 'CANCELED' });
    const { told, repriceOrder } = await replace([closing()], {}, CLOSE, [cancelled]);
    expect([told.slice(0, 3), repriceOrder.mock.calls]).toEqual([
      ['refused', 'back', '原平仓委托已撤销'],
      [],
    ]);
    const { told: after } = await replace([closing()], { status: 'order-cancelled' });
    expect(after[1]).toBe('back');
  });

  it.each([
    ['order has', [closing()], { status: 'replacement-not-sent', errorMessage: '资金不足' }],
    ['orders have', several, { phase: 'REPLACEMENT_NOT_SENT', errorCode: '', errorMessage: '资金不足' }],
  ])('says that the old %s gone when the new one was not sent', async (_, orders, result) => {
    const { told } = await replace(orders, result);
    expect(told.slice(2)).toEqual(['新委托未提交', 'rb2610: 原委托已撤：资金不足', 'for longer']);
  });

  it('calls no lots closed that were cancelled', async () => {
    const { told } = await replace([closing()], { status: 'original-filled', cancelledVolume: 1 });
    expect(told.slice(2)).toEqual(['原平仓委托已成交', 'rb2610: 其余 1 手已撤，未发送新委托']);
  });

  it('lets an order that was meant for the moment not work on for the day', async () => {
    const atOnce = { ...CLOSE, timeInForce: 'FAK' };
    const { repriceOrder, replaceCloseOrders } = await replace(
      [closing()],
      { phase: 'SUBMITTED', accepted: true },
      atOnce,
    );
    expect(repriceOrder).not.toHaveBeenCalled();
    expect(replaceCloseOrders).toHaveBeenCalledWith(
      expect.objectContaining({
        cancelOrderIds: [closing().orderSysId],
        newOrder: expect.objectContaining({ timeInForce: 'FAK', volume: 3 }),
      }),
    );
  });

  it.each<[Partial<ReplaceCloseOrdersResult>, unknown[]]>([
    [{ phase: 'SUBMITTED', accepted: true }, ['sent', '平仓撤旧挂新已提交']],
    [{ phase: 'SUBMITTED', accepted: false }, ['refused', '平仓撤旧挂新未完成']],
    [{ phase: 'ORIGINAL_FILLED' }, ['refused', '原平仓委托已成交']],
    [{ phase: 'ACK_REJECTED', errorCode: 'CANCEL_REJECTED' }, ['refused', '平仓撤旧挂新未完成']],
    [{ phase: 'CANCEL_REQUESTED' }, ['unknown', '委托状态未知']],
    [{ phase: 'ACK_TIMEOUT' }, ['unknown', '委托状态未知']],
    [{ phase: 'RECOVERY_REQUIRED' }, ['unknown', '委托状态未知']],
  ])('of several: %o', async (result, [fate, title]) => {
    const { told } = await replace(several, { errorCode: '', errorMessage: '', ...result });
    expect(told).toEqual([fate, 'close', title, expect.stringMatching(/./)]);
  });
});

it('calls no order failed that the user did not want in the end', async () => {
  const submitMany = vi.fn().mockRejectedValue(ctpError('order-declined', '订单未提交'));
  const { notice } = await submitNewOrders([], { submitMany, readOrders: () => [] });
  expect(notice).toEqual({ tone: 'info', title: '委托未发出' });
});

it.each([
  ['sent', async () => ({ status: 'sent' }), '撤单已提交'],
  ['declined', async () => ({ status: 'not-sent', reason: '' }), '撤单未发送'],
  ['without an answer', async () => ({ status: 'unknown' }), '撤单状态未知'],
  ['impossible', async () => Promise.reject(new Error('x')), '撤单失败'],
])('a cancel that is %s reads "%s"', async (_name, cancelOrder, title) => {
  expect(
    await cancelAndDescribe(cancelOrder as never, closing(), { instruments: [], products: [] }),
  ).toMatchObject({ title });
});
