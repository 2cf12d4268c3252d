import { type Dispatch, useEffect, useEffectEvent } from 'react';
import { useCtpSession, useCtpTradingState, useIsOutdated } from '../../trading/provider/hooks';
import { showOrderNotice } from '../sending/order-notice';
import { findAmendOriginalOrder, isLiveAmendableOrder, orderRemainingVolume } from '../ticket/replaced-order';
import type { OrderTicketDraft } from '../ticket/ticket-draft';
import type { TicketAction } from '../ticket/ticket-state';

interface WatchedOriginal {
  ticket: OrderTicketDraft;
  hasSeenOriginal: boolean;
  dispatch: Dispatch<TicketAction>;
  /** An amendment under way ends the order itself. */
  isAmending: boolean;
  onDismiss: () => void;
}

/**
 * Follows the working order that an amendment replaces, and closes the ticket when there is nothing left to replace.
 * A session that is lost takes its list along: that says nothing about the order.
 */
export function useTicketOriginal(watched: WatchedOriginal) {
  const { ticket, hasSeenOriginal, dispatch, isAmending, onDismiss } = watched;
  const { replaceCancelInput: cancelInput } = ticket;
  const isKnown = useCtpSession().status === 'ready';
  const isOutdated = useIsOutdated('orders');
  const original = useCtpTradingState(({ orders }) =>
    cancelInput ? findAmendOriginalOrder(cancelInput, orders) : undefined,
  );

  useEffect(() => {
    if (isKnown && original) dispatch({ type: 'original-reported', order: original });
  }, [isKnown, original, dispatch]);

  const isLive = original !== undefined && isLiveAmendableOrder(original);
  const isOver = hasSeenOriginal && isKnown && !isOutdated && !isAmending && !isLive;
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
