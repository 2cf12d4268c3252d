import { type PointerEvent, type RefObject, useEffect, useEffectEvent } from 'react';
import type { ChartImp } from '@/charts/candlestick/chart';
import type { Order } from '@/ctp-trading/records/order';
import { useAsk } from '../../../../shared/order-tickets/questions/open-questions';
import { useCtpTradingSnapshot } from '../../../../shared/trading/provider/hooks';
import { usePriceDrag } from '../price-drag';
import { tradablePriceAt } from '../price-scale';
import { stepReprice, useBegunDeeds } from './begun-deeds';
import { findMovableOrder, type OpenOrderGroup } from './order-groups';
import { RepriceDialog } from './RepriceDialog';
import { tellGone } from './tell-gone';

interface Repricing {
  readonly chart: ChartImp;
  /** What the heights are counted in. */
  readonly surface: RefObject<HTMLElement | null>;
  readonly priceStep: number;
  /** The orders whose lines are in sight, by their ids. */
  readonly present: ReadonlyMap<string, Order>;
}

/** Takes a working order to the price that its label is dragged to, after a confirmation. */
export function useOrderReprice({ chart, surface, priceStep, present }: Repricing) {
  const state = useBegunDeeds(({ reprice }) => reprice);
  const readState = useCtpTradingSnapshot();
  const drag = usePriceDrag();
  const ask = useAsk();

  const dragged = state.phase === 'dragging' ? state.preview.order : undefined;
  const isGone = dragged !== undefined && !present.has(dragged.orderId);
  const giveUp = useEffectEvent(() => {
    // It may be dragged in another chart, where it is in sight.
    if (!drag.stop()) return;
    stepReprice({ type: 'give-up' });
    if (dragged) tellGone(dragged, 'reprice', readState().orders);
  });
  useEffect(() => {
    if (isGone) giveUp();
  }, [isGone]);

  const canDrag = (group: OpenOrderGroup) =>
    state.phase === 'idle' && priceStep > 0 && findMovableOrder(group) !== undefined;

  const drop = () => {
    stepReprice({ type: 'drop' });
    const { reprice } = useBegunDeeds.getState();
    if (reprice.phase !== 'confirming') return;
    ask((close) => <RepriceDialog preview={reprice.preview} onClose={close} />);
  };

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
          stepReprice(
            price === undefined
              ? { type: 'give-up' }
              : { type: 'drag', preview: { order, price, priceStep } },
          );
        },
        onRelease: () => (hasTarget ? drop() : stepReprice({ type: 'give-up' })),
        onCancel: () => stepReprice({ type: 'give-up' }),
      });
    },
  };
}
