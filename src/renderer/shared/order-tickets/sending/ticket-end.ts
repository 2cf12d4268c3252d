import type { CloseReplaceCandidate } from './close-replace';
import type { OrderNotice } from './order-notice';
import type { DescribeSent, SentLeg } from './tell-of-orders';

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

export const UNKNOWN_ORDER_TITLE = '委托状态未知';

export const messageOf = (error: unknown): string => (error instanceof Error && error.message) || '未知错误';
