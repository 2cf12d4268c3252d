import { useEffect, useEffectEvent, useState } from 'react';
import type { Order } from '@/ctp-trading/records/order';

interface Cancelling {
  /** The orders whose lines are in sight, by their ids. */
  readonly present: ReadonlyMap<string, Order>;
  /** Yields false when the order surely works on. */
  readonly onCancel: (order: Order) => Promise<boolean>;
  /** The order has gone before its cancel was confirmed. */
  readonly onOrderGone: (order: Order) => void;
}

/** Asks before an order is cancelled, and knows which cancels are on their way. */
export function useOrderCancel({ present, onCancel, onOrderGone }: Cancelling) {
  const [target, setTarget] = useState<Order | null>(null);
  const [underWay, setUnderWay] = useState<ReadonlySet<string>>(new Set());

  const isGone = target !== null && !present.has(target.orderId);
  const drop = useEffectEvent(() => {
    setTarget(null);
    if (target && !underWay.has(target.orderId)) onOrderGone(target);
  });
  useEffect(() => {
    if (isGone) drop();
  }, [isGone]);

  return {
    target,
    underWay,
    ask: setTarget,
    /** Closes the dialog of that order, and of no other that has taken its place. */
    close: (order: Order) => setTarget((open) => (open?.orderId === order.orderId ? null : open)),
    async confirm(order: Order): Promise<boolean> {
      if (underWay.has(order.orderId)) return false;
      setUnderWay((ids) => new Set([...ids, order.orderId]));
      try {
        return await onCancel(present.get(order.orderId) ?? order);
      } finally {
        setUnderWay((ids) => new Set([...ids].filter((id) => id !== order.orderId)));
      }
    },
  };
}
