import { type Dispatch, useEffect, useEffectEvent } from 'react';
import { showOrderNotice } from '../sending/order-notice';
import { orderRemainingVolume } from '../ticket/replaced-order';
import type { OrderTicketDraft } from '../ticket/ticket-draft';
import type { TicketAction } from '../ticket/ticket-state';
import { useWorkingOrder } from './use-working-order';

interface WatchedOriginal {
  ticket: OrderTicketDraft;
  hasSeenOriginal: boolean;
  dispatch: Dispatch<TicketAction>;
  /** An amendment under way ends the order itself. */
  isAmending: boolean;
  onDismiss: () => void;
}

/** Follows the working order that an amendment replaces, and closes the ticket when there is nothing left to replace. */
export function useTicketOriginal(watched: WatchedOriginal) {
  const { ticket, hasSeenOriginal, dispatch, isAmending, onDismiss } = watched;
  const { order: original, isKnown, isLive, hasEnded } = useWorkingOrder(ticket.replaceCancelInput);

  useEffect(() => {
    if (isKnown && original) dispatch({ type: 'original-reported', order: original });
  }, [isKnown, original, dispatch]);

  const isOver = hasSeenOriginal && hasEnded && !isAmending;
  const end = useEffectEvent(() => {
    const isUsedUp = original !== undefined && orderRemainingVolume(original) === 0;
    const description = isUsedUp ? '原委托已无剩余数量' : '原委托已不可撤销';
    showOrderNotice({ tone: 'warning', title: '无法继续改单', description });
    onDismiss();
  });
  useEffect(() => {
    if (isOver) end();
  }, [isOver]);

  return isLive ? original : undefined;
}
