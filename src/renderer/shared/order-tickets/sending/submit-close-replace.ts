import { gatewayOrderErrorMessage } from '@/ctp-trading/orders/gateway-order-errors';
import type { Order } from '@/ctp-trading/records/order';
import type { ReplaceCloseOrdersResult } from '@/ctp-trading/requests/change-order';
import type { PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import { toCtpError } from '@/ctp-trading/vocabulary/errors';
import type { CtpTradingActions } from '../../trading/provider/trading-actions';
import { labelOf, OFFSET_OPTIONS } from '../ticket/order-options';
import { toCancelOrderInput } from './cancel-order';
import { CANCELLED_MEANWHILE, type CloseReplaceCandidate, wasCancelledMeanwhile } from './close-replace';
import { orderErrorText } from './order-outcome';
import {
  closeReplaced,
  closeTicket,
  closeUnreplaced,
  describeRest,
  keepTicket,
  nameContract,
  type TicketEnd,
  UNKNOWN_ORDER_TITLE,
} from './ticket-end';

export const REPLACE_DIRECTION_LABELS = { LONG: '买入', SHORT: '卖出' } as const;

type ReplacePort = Pick<CtpTradingActions, 'repriceOrder' | 'replaceCloseOrders'> & {
  readonly readOrders: () => readonly Order[];
};

/** Somebody else has cancelled what was in the way, and nothing new was sent. */
const BACK_TO_TICKET: TicketEnd = { next: 'back', fate: 'refused', notice: CANCELLED_MEANWHILE };
const NOT_DONE = '平仓撤旧挂新未完成';
const NOTHING_LEFT = '目标平仓委托已无剩余数量，未发送新委托';

export const formatCloseReplaceSubmittedDescription = (
  { instrumentId, direction, offset, price }: PlaceOrderInput,
  volume: number,
): string =>
  `${instrumentId} ${REPLACE_DIRECTION_LABELS[direction]}${labelOf(OFFSET_OPTIONS, offset)} ${volume}手 @ ${price}`;

function closeSubmitted(order: PlaceOrderInput, volume: number, clientOrderId: string): TicketEnd {
  const { instrumentId } = order;
  const description = formatCloseReplaceSubmittedDescription(order, volume);
  return closeReplaced('平仓撤旧挂新已提交', description, { clientOrderId, instrumentId });
}

/** Cancels the orders in the way and places the one that they had held up. */
export async function submitCloseReplace(
  candidate: CloseReplaceCandidate,
  port: ReplacePort,
): Promise<TicketEnd> {
  return nameContract(await carryOut(candidate, port), candidate.newOrder.instrumentId);
}

async function carryOut(candidate: CloseReplaceCandidate, port: ReplacePort): Promise<TicketEnd> {
  const { activeOrders } = candidate;
  if (wasCancelledMeanwhile(candidate, port.readOrders())) return BACK_TO_TICKET;
  const sysIds = activeOrders.map(({ orderSysId }) => orderSysId.trim());
  if (sysIds.includes('')) {
    return keepTicket('refused', '撤旧挂新失败', '活动平仓单缺少 OrderSysID，请刷新委托后重试或先手动撤单');
  }
  try {
    const [only, ...others] = activeOrders;
    // An order that is changed works on for the day.
    const isForTheDay = (candidate.newOrder.timeInForce ?? 'GFD') === 'GFD';
    return only && others.length === 0 && isForTheDay
      ? await replaceOne(only, candidate, port)
      : await replaceSeveral(sysIds, candidate, port);
  } catch (failure) {
    const error = toCtpError(failure, '请求未被接受');
    return closeTicket('refused', '平仓撤旧挂新失败', orderErrorText(error));
  }
}

async function replaceOne(
  order: Order,
  candidate: CloseReplaceCandidate,
  { repriceOrder, readOrders }: ReplacePort,
): Promise<TicketEnd> {
  const { newOrder, intentId: repriceIntentId, replacementClientOrderId } = candidate;
  const result = await repriceOrder({
    cancelInput: toCancelOrderInput(order, order.exchangeId || newOrder.exchangeId),
    newPrice: newOrder.price,
    replacementVolume: newOrder.volume,
    allowSamePrice: true,
    isClosedMarketTold: true,
    tradedVolume: order.volumeTraded,
    repriceIntentId,
    replacementClientOrderId,
  });
  switch (result.status) {
    case 'submitted':
      return closeSubmitted(newOrder, result.volume, result.clientOrderId);
    case 'original-filled': {
      const rest = result.cancelledVolume ? describeRest(result.cancelledVolume) : NOTHING_LEFT;
      return closeTicket('refused', '原平仓委托已成交', rest, 'warning');
    }
    case 'replacement-not-sent':
      return closeUnreplaced(result.errorMessage);
    case 'replacement-unknown':
      return closeTicket('unknown', UNKNOWN_ORDER_TITLE, `原平仓委托已撤，新委托：${result.errorMessage}`);
    case 'order-cancelled':
      return BACK_TO_TICKET;
    case 'cancel-timeout':
      return closeTicket('refused', NOT_DONE, '原委托撤单确认超时，请检查委托状态');
    default: {
      const { errorMessage, status } = result;
      if (status === 'cancel-not-sent' && wasCancelledMeanwhile(candidate, readOrders()))
        return BACK_TO_TICKET;
      const reason = gatewayOrderErrorMessage(errorMessage) ?? errorMessage;
      return closeTicket('refused', NOT_DONE, reason || '请检查当前委托状态后重试');
    }
  }
}

async function replaceSeveral(
  cancelOrderIds: readonly string[],
  candidate: CloseReplaceCandidate,
  { replaceCloseOrders, readOrders }: ReplacePort,
): Promise<TicketEnd> {
  const { newOrder, intentId: replaceIntentId, replacementClientOrderId } = candidate;
  const { instrumentId, exchangeId, direction, offset = 'CLOSE', hedgeFlag } = newOrder;
  const { priceType, price, volume, timeInForce } = newOrder;
  const result = await replaceCloseOrders({
    cancelOrderIds,
    replaceIntentId,
    replacementClientOrderId,
    newOrder: {
      instrumentId,
      exchangeId,
      direction,
      offset,
      hedgeFlag,
      priceType,
      price,
      volume,
      timeInForce,
    },
  });
  if (result.phase === 'SUBMITTED' && result.accepted) {
    return closeSubmitted(newOrder, newOrder.volume, result.clientOrderId);
  }
  if (result.phase === 'ACK_REJECTED' && wasCancelledMeanwhile(candidate, readOrders()))
    return BACK_TO_TICKET;
  const message = replaceResultMessage(result);
  if (result.phase === 'ORIGINAL_FILLED') {
    return closeTicket('refused', '原平仓委托已成交', message, 'warning');
  }
  if (result.phase === 'REPLACEMENT_NOT_SENT') return closeUnreplaced(message);
  return UNDECIDED_PHASES.includes(result.phase)
    ? closeTicket('unknown', UNKNOWN_ORDER_TITLE, message)
    : closeTicket('refused', NOT_DONE, message);
}

/** Nobody has said no: the gateway may still carry it out. */
const UNDECIDED_PHASES: readonly string[] = ['CANCEL_REQUESTED', 'ACK_TIMEOUT', 'RECOVERY_REQUIRED'];

const PHASE_TEXTS: ReadonlyMap<string, string> = new Map([
  ['CANCEL_REQUESTED', '原平仓委托撤单中，请检查当前委托状态'],
  ['ORIGINAL_FILLED', NOTHING_LEFT],
  ['SUBMITTED', '新平仓委托已提交'],
]);

function replaceResultMessage({ phase, errorCode, errorMessage }: ReplaceCloseOrdersResult): string {
  const message = errorMessage.trim();
  return (
    (message !== errorCode && message) ||
    gatewayOrderErrorMessage(errorCode) ||
    gatewayOrderErrorMessage(message) ||
    message ||
    (PHASE_TEXTS.get(phase) ?? '撤旧挂新未完成，请检查当前委托状态')
  );
}
