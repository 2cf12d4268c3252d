import { useEffect, useMemo } from 'react';
import { create } from 'zustand';
import {
  type ChainOrder,
  hasLegs,
  NO_ORDER,
  type PickedLegs,
  withLegs,
} from '../../../shared/order-tickets/chain-order/picked-legs';
import { isUnderWay } from '../../../shared/order-tickets/sending/ticket-progress';
import { onPageOrdersEnd } from '../../../shared/order-tickets/ticket/page-orders';
import type { LightChartSymbol } from '../page-contract';

interface PickedOrder {
  /** The month that the page was about. */
  readonly code: string;
  readonly order: ChainOrder;
}

/** It outlives the page, which goes when another one is looked at. */
const usePickedOrder = create<PickedOrder>(() => ({ code: '', order: NO_ORDER }));

onPageOrdersEnd(() => {
  const { order } = usePickedOrder.getState();
  usePickedOrder.setState({ order: NO_ORDER });
  return hasLegs(order) && !isUnderWay(order.ticketId);
});

/** The next order of the page. Another month, account or trading day begins with an empty one. */
export function usePageOrder({ profile: { productUnd }, code }: LightChartSymbol) {
  const order = usePickedOrder((picked) => (picked.code === code ? picked.order : NO_ORDER));
  useEffect(() => {
    if (usePickedOrder.getState().code !== code) usePickedOrder.setState({ code, order: NO_ORDER });
  }, [code]);
  const actions = useMemo(() => {
    const change = (next: (order: ChainOrder) => ChainOrder) =>
      usePickedOrder.setState((picked) => ({ order: next(picked.order) }));
    return {
      /** Changes this very order, and none that has taken its place. */
      changeTicket: (ticketId: string, next: (order: ChainOrder) => ChainOrder) =>
        change((picked) => (picked.ticketId === ticketId ? next(picked) : picked)),
      /** Into the open ticket, if there is one. */
      setLegs: (legs: PickedLegs) =>
        change((picked) => withLegs(hasLegs(picked) ? picked : NO_ORDER, productUnd, legs)),
      /** A ticket of its own: nothing that was typed for other legs holds for these. */
      beginOrder: (legs: PickedLegs) => change(() => withLegs(NO_ORDER, productUnd, legs)),
    };
  }, [productUnd]);
  return { order, ...actions };
}

export type PageOrder = ReturnType<typeof usePageOrder>;
