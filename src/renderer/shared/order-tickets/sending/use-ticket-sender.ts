import { useEffect, useMemo, useRef } from 'react';
import {
  useCtpOrderRuntime,
  useCtpTradingActions,
  useCtpTradingSnapshot,
} from '../../trading/provider/hooks';
import type { OrderTicketDraft } from '../ticket/ticket-draft';
import type { LegOrder } from '../ticket/ticket-orders';
import type { CloseReplaceCandidate } from './close-replace';
import { dropOrderNotice, type OrderNotice, showOrderNotice } from './order-notice';
import { describeAmendmentUnderWay, submitAmendOrder } from './submit-amendment';
import { submitCloseReplace } from './submit-close-replace';
import { submitNewOrders } from './submit-new-orders';
import { type TicketEnd, tellTicketEnd } from './ticket-end';
import { readTicketProgress, setTicketProgress, type TicketProgress } from './ticket-progress';

/** A gateway that hangs says nothing for a while: the user must not think that nothing was sent. */
export const UNDER_WAY: OrderNotice = { tone: 'loading', title: '委托提交中' };

interface SentTicket {
  readonly ticketId: string;
  /** Closes that very ticket, even when the tab shows another one by then. */
  readonly onDismiss: (ticketId: string) => void;
}

/** Carries out what the user has confirmed, once, and tells how it ended, whatever is on the screen by then. */
export function useTicketSender({ ticketId, onDismiss }: SentTicket) {
  const { submitTicket } = useCtpOrderRuntime();
  const { repriceOrder, replaceCloseOrders } = useCtpTradingActions();
  const readState = useCtpTradingSnapshot();

  const isShown = useRef(false);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);

  return useMemo(() => {
    const readOrders = () => readState().orders;
    /** The notice of the first moment is replaced by that of the end. */
    const run = async (
      progress: TicketProgress,
      work: () => Promise<TicketEnd>,
      underWay: OrderNotice = UNDER_WAY,
    ) => {
      const { stage } = readTicketProgress(ticketId) ?? {};
      if (stage && stage !== 'asking') return;
      setTicketProgress(ticketId, progress);
      const noticeId = `ticket:${ticketId}`;
      showOrderNotice(underWay, noticeId);
      const end = await work();
      if (end.next === 'ask-to-replace' && isShown.current) {
        setTicketProgress(ticketId, { stage: 'asking', candidate: end.candidate });
        if (end.isPartlySent) showOrderNotice(end.notice, noticeId);
        else dropOrderNotice(noticeId);
        return;
      }
      tellTicketEnd(end, noticeId);
      const isAskingStill = end.next === 'stay' && 'candidate' in progress;
      setTicketProgress(ticketId, isAskingStill ? { ...progress, stage: 'asking' } : undefined);
      if (end.next === 'close' || end.next === 'ask-to-replace') onDismiss(ticketId);
    };

    return {
      sendNew: (orders: readonly LegOrder[]) =>
        run({ stage: 'sending' }, () => submitNewOrders(orders, { submitMany: submitTicket, readOrders })),

      amend: (ticket: OrderTicketDraft) =>
        run(
          { stage: 'amending' },
          () => submitAmendOrder(ticket, { repriceOrder, readOrders }),
          describeAmendmentUnderWay(ticket),
        ),

      replace: (candidate: CloseReplaceCandidate) =>
        run({ stage: 'replacing', candidate }, async () => {
          const end = await submitCloseReplace(candidate, { repriceOrder, replaceCloseOrders, readOrders });
          const [next, ...later] = candidate.later ?? [];
          if (!next || end.next !== 'close' || end.fate !== 'sent') return end;
          tellTicketEnd(end, `replaced:${candidate.intentId}`);
          const { instrumentId, volume } = next.newOrder;
          const description = `${instrumentId}: 其余 ${volume} 手未提交`;
          const notice = { tone: 'warning', title: '平仓撤旧挂新未完成', description } as const;
          return { next: 'ask-to-replace', candidate: { ...next, later }, notice };
        }),

      /** Back to the ticket. */
      dropCandidate: () => setTicketProgress(ticketId, undefined),
    };
  }, [ticketId, onDismiss, submitTicket, repriceOrder, replaceCloseOrders, readState]);
}
