import { gatewayOrderErrorMessage } from '@/ctp-trading/orders/gateway-order-errors';
import type { CloseReplaceCandidate } from './close-replace';
import { type OrderNotice, showOrderNotice } from './order-notice';
import { type DescribeSent, type SentLeg, tellOfOrders } from './tell-of-orders';

/** How sending a ticket ended: what the user is told, and what becomes of the ticket. */
export type TicketEnd =
  | {
      /** "back": from a question to the ticket, which can be sent now. */
      readonly next: 'close' | 'stay' | 'back';
      /** "refused": nothing stands that the ticket asked for. "unknown": it may. */
      readonly fate: 'sent' | 'refused' | 'unknown';
      readonly notice: OrderNotice;
      /** New orders that went out: the notice follows them. */
      readonly sent?: { readonly legs: readonly SentLeg[]; readonly describe: DescribeSent };
    }
  /** Other close orders hold the lots: the user decides whether they give way. */
  | {
      readonly next: 'ask-to-replace';
      readonly candidate: CloseReplaceCandidate;
      /** For when the user has gone on and can no longer be asked. */
      readonly notice: OrderNotice;
      /** Other lots of the ticket have gone out: the question alone would hide that. */
      readonly isPartlySent?: boolean;
    };

type Fate = Extract<TicketEnd, { fate: unknown }>['fate'];

const TONES = { sent: 'success', refused: 'error', unknown: 'warning' } as const;

export const closeTicket = (
  fate: Fate,
  title: string,
  description: string,
  tone: OrderNotice['tone'] = TONES[fate],
): TicketEnd => ({ next: 'close', fate, notice: { tone, title, description } });

export const keepTicket = (
  fate: Fate,
  title: string,
  description: string,
  tone: OrderNotice['tone'] = TONES[fate],
): TicketEnd => ({ next: 'stay', fate, notice: { tone, title, description } });

/** The old order has gone, and a position may have lost what was to close it. */
export function closeUnreplaced(errorMessage = ''): TicketEnd {
  const reason = gatewayOrderErrorMessage(errorMessage) ?? errorMessage;
  const end = closeTicket('refused', '新委托未提交', reason ? `原委托已撤：${reason}` : '原委托已撤');
  return { ...end, notice: { ...end.notice, stays: true } };
}

/** A new order stands in the place of those that gave way to it. When it is refused after all, nothing stands. */
export function closeReplaced(title: string, description: string, order: SentLeg): TicketEnd {
  const notice = { tone: 'success', title, description, isNews: true } as const;
  const refusal = {
    tone: 'error',
    title: '新委托被拒绝',
    description: `原委托已撤：${description}`,
  } as const;
  const describe = (standing: number) => (standing > 0 ? notice : refusal);
  return { next: 'close', fate: 'sent', notice, sent: { legs: [order], describe } };
}

/** Says which order it was: by the time of the answer the user may have gone on to another one. */
export function nameContract(end: TicketEnd, contract: string): TicketEnd {
  const { description = '' } = end.notice;
  if (description.includes(contract)) return end;
  return { ...end, notice: { ...end.notice, description: `${contract}: ${description}` } };
}

/** In the place of the notice of that name. */
export function tellTicketEnd(end: TicketEnd, noticeId: string): void {
  if ('sent' in end && end.sent) tellOfOrders(end.sent.describe, end.sent.legs, noticeId);
  else showOrderNotice(end.notice, noticeId);
}

/** Of an order that has got all that was wanted of the new one before its cancel. */
export const describeRest = (volume: number): string => `其余 ${volume} 手已撤，未发送新委托`;

export const UNKNOWN_ORDER_TITLE = '委托状态未知';

export const messageOf = (error: unknown): string => (error instanceof Error && error.message) || '未知错误';
