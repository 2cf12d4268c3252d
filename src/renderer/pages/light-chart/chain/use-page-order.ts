import { useMemo, useState } from 'react';
import {
  type ChainOrder,
  hasLegs,
  NO_ORDER,
  type PickedLegs,
  withLegs,
} from '../../../shared/order-tickets/chain-order/picked-legs';
import type { LightChartSymbol } from '../page-contract';
import { useOrderEnd } from './use-order-end';

/** The next order of the page. Another month, account or trading day begins with an empty one. */
export function usePageOrder({ profile: { productUnd }, code }: LightChartSymbol) {
  const [state, setState] = useState({ code, order: NO_ORDER });
  if (state.code !== code) setState({ code, order: NO_ORDER });
  useOrderEnd(() => setState({ code, order: NO_ORDER }));
  const actions = useMemo(() => {
    const change = (next: (order: ChainOrder) => ChainOrder) =>
      setState((last) => ({ ...last, order: next(last.order) }));
    return {
      /** Changes this very order, and none that has taken its place. */
      changeTicket: (ticketId: string, next: (order: ChainOrder) => ChainOrder) =>
        change((order) => (order.ticketId === ticketId ? next(order) : order)),
      /** Into the open ticket, if there is one. */
      setLegs: (legs: PickedLegs) =>
        change((order) => withLegs(hasLegs(order) ? order : NO_ORDER, productUnd, legs)),
      /** A ticket of its own: nothing that was typed for other legs holds for these. */
      beginOrder: (legs: PickedLegs) => change(() => withLegs(NO_ORDER, productUnd, legs)),
    };
  }, [productUnd]);
  return { order: state.order, ...actions };
}

export type PageOrder = ReturnType<typeof usePageOrder>;
