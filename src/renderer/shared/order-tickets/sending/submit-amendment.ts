import type { Order } from '@/ctp-trading/records/order';
import type { RepriceOrderInput } from '@/ctp-trading/requests/change-order';
import type { CtpTradingActions } from '../../trading/provider/trading-actions';
import { findAmendOriginalOrder, isLiveAmendableOrder } from '../ticket/replaced-order';
import type { OrderTicketDraft } from '../ticket/ticket-draft';
import { formatLadderPrice } from '../ticket/ticket-prices';
import type { OrderNotice } from './order-notice';
import {
  closeReplaced,
  closeTicket,
  closeUnreplaced,
  describeRest,
  keepTicket,
  messageOf,
  nameContract,
  type TicketEnd,
  UNKNOWN_ORDER_TITLE,
} from './ticket-end';

export interface AmendmentPort {
  readonly repriceOrder: CtpTradingActions['repriceOrder'];
  readonly readOrders: () => readonly Order[];
}

/** The new order, with the lots that it is for. */
export const describeAmendment = (
  { cancelInput, newPrice }: Pick<RepriceOrderInput, 'cancelInput' | 'newPrice'>,
  volume: number,
  priceStep: number | undefined,
): string => `${cancelInput.instrumentId ?? ''} ${volume}手 @ ${formatLadderPrice(newPrice, priceStep)}`;

/** It names no cancel: a question may still stand before that. */
export const amendmentUnderWay = (description: string): OrderNotice => ({
  tone: 'loading',
  title: '改单中',
  description,
});

export function describeAmendmentUnderWay(ticket: OrderTicketDraft): OrderNotice {
  const { replaceCancelInput: cancelInput, legs, quantity } = ticket;
  const [leg] = legs;
  const isWhole = cancelInput && leg;
  return amendmentUnderWay(
    isWhole ? describeAmendment({ cancelInput, newPrice: leg.price }, quantity, leg.priceStep) : '',
  );
}

/** Cancels the working order and places the ticket's in its stead; never the new one while the old one may stand. */
export async function submitAmendOrder(ticket: OrderTicketDraft, port: AmendmentPort): Promise<TicketEnd> {
  const { replaceCancelInput: cancelInput, legs, quantity, replacedTradedVolume } = ticket;
  const [leg, ...others] = legs;
  if (!cancelInput || !leg || others.length > 0)
    return keepTicket('refused', '改单失败', '改单只能包含一个合约');
  const input = {
    cancelInput,
    newPrice: leg.price,
    replacementVolume: quantity,
    ...ticket.replaceIntent,
    ...(replacedTradedVolume !== undefined && { tradedVolume: replacedTradedVolume }),
  };
  return sendAmendment(input, leg.priceStep, port);
}

/** The same without a ticket. */
export async function sendAmendment(
  input: RepriceOrderInput,
  priceStep: number | undefined,
  port: AmendmentPort,
): Promise<TicketEnd> {
  return nameContract(await carryOut(input, priceStep, port), input.cancelInput.instrumentId ?? '');
}

async function carryOut(
  input: RepriceOrderInput,
  priceStep: number | undefined,
  { repriceOrder, readOrders }: AmendmentPort,
): Promise<TicketEnd> {
  try {
    const result = await repriceOrder(input);
    switch (result.status) {
      case 'submitted':
        return closeReplaced('改单已提交', describeAmendment(input, result.volume, priceStep), {
          clientOrderId: result.clientOrderId,
          instrumentId: input.cancelInput.instrumentId ?? '',
        });
      case 'cancel-not-sent': {
        const reason = result.errorMessage || '撤单请求未发送，原委托保持不变';
        return keepTicket('refused', '改单未执行', reason, 'warning');
      }
      case 'cancel-timeout':
        return keepTicket(
          'refused',
          '撤单结果未确认',
          '撤单已发出，但交易所结果尚未确认，因此未发送新委托。请先查看当前委托状态，确认原单仍在后再重试。',
        );
      case 'original-filled':
        return result.cancelledVolume
          ? closeTicket('refused', '原委托已成交到所填数量', describeRest(result.cancelledVolume), 'warning')
          : closeTicket('refused', '原委托已全部成交', '撤单确认前已无剩余数量，未发送新委托', 'warning');
      case 'order-cancelled':
        return closeTicket('refused', '改单未执行', '原委托已撤，新委托未发出', 'warning');
      case 'replacement-unknown':
        return closeTicket(
          'unknown',
          UNKNOWN_ORDER_TITLE,
          `原委托已撤，新委托 ${describeAmendment(input, result.volume, priceStep)}：${result.errorMessage}`,
        );
      case 'replacement-not-sent':
        return closeUnreplaced(result.errorMessage);
    }
  } catch (error) {
    const original = findAmendOriginalOrder(input.cancelInput, readOrders());
    const end = original && isLiveAmendableOrder(original) ? keepTicket : closeTicket;
    return end('refused', '改单失败', messageOf(error));
  }
}
