import { type PointerEvent, type RefObject, useEffect, useEffectEvent, useReducer, useRef } from 'react';
import type { ChartImp } from '@/charts/candlestick/chart';
import type { Order } from '@/ctp-trading/records/order';
import { usePriceDrag } from '../price-drag';
import { tradablePriceAt } from '../price-scale';
import { findMovableOrder, type OpenOrderGroup } from './order-groups';
import { IDLE, reduceChartOpenOrderRepricePreview } from './reprice-state';

interface Repricing {
  readonly chart: ChartImp;
  /** What the heights are counted in. */
  readonly surface: RefObject<HTMLElement | null>;
  readonly priceStep: number;
  /** The orders whose lines are in sight, by their ids. */
  readonly present: ReadonlyMap<string, Order>;
  /** Another change of price is under way. */
  readonly isBusy: boolean;
  /** Resolves when it is known how it ended. */
  readonly onReprice: (order: Order, price: number) => Promise<void>;
  /** The order has gone before its new price was confirmed. */
  readonly onOrderGone: (order: Order) => void;
}

/** Takes a working order to the price that its label is dragged to, after a confirmation. */
export function useOrderReprice(repricing: Repricing) {
  const { chart, surface, priceStep, present, isBusy, onReprice, onOrderGone } = repricing;
  const [state, dispatch] = useReducer(reduceChartOpenOrderRepricePreview, IDLE);
  const drag = usePriceDrag();
  const isSubmitting = useRef(false);

  const dragged = state.phase === 'idle' ? undefined : state.preview.order;
  const isGone = dragged !== undefined && state.phase !== 'submitting' && !present.has(dragged.orderId);
  const giveUp = useEffectEvent(() => {
    drag.stop();
    dispatch({ type: 'give-up' });
    if (dragged) onOrderGone(dragged);
  });
  useEffect(() => {
    if (isGone) giveUp();
  }, [isGone]);

  const canDrag = (group: OpenOrderGroup) =>
    state.phase === 'idle' && !isBusy && priceStep > 0 && findMovableOrder(group) !== undefined;

  return {
    state,
    canDrag,
    press(event: PointerEvent, group: OpenOrderGroup): void {
      const order = findMovableOrder(group);
      if (!order || !canDrag(group)) return;
      let hasTarget = false;
      drag.start(event, surface.current, {
        onMove(y) {
          const price = tradablePriceAt(chart, y, priceStep);
          hasTarget = price !== undefined;
          dispatch(
            price === undefined
              ? { type: 'give-up' }
              : { type: 'drag', preview: { order, price, priceStep } },
          );
        },
        onRelease: () => dispatch({ type: hasTarget ? 'drop' : 'give-up' }),
        onCancel: () => dispatch({ type: 'give-up' }),
      });
    },
    giveUp: () => dispatch({ type: 'give-up' }),
    async confirm(): Promise<void> {
      if (state.phase !== 'confirming' || isBusy || isSubmitting.current) return;
      const order = present.get(state.preview.order.orderId);
      if (!order) return;
      isSubmitting.current = true;
      dispatch({ type: 'confirm' });
      try {
        await onReprice(order, state.preview.price);
      } finally {
        isSubmitting.current = false;
        dispatch({ type: 'complete' });
      }
    },
  };
}
