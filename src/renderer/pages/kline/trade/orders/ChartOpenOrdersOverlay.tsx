import { type RefObject, useCallback, useMemo, useSyncExternalStore } from 'react';
import type { ChartImp } from '@/charts/candlestick/chart';
import type { Order } from '@/ctp-trading/records/order';
import { useSteadyHandler } from '@/ui/use-latest';
import { useAsk } from '../../../../shared/order-tickets/questions/open-questions';
import { formatLadderPrice } from '../../../../shared/order-tickets/ticket/ticket-prices';
import { useCtpTradingState } from '../../../../shared/trading/provider/hooks';
import { bandY } from '../price-scale';
import type { TradeView } from '../use-trade-view';
import { useBegunDeeds } from './begun-deeds';
import { CancelDialog } from './CancelDialog';
import { OrderLabel } from './OrderLabel';
import { OrderLines } from './OrderLines';
import { createAnchorSelector } from './order-anchors';
import { createOpenOrderSelector, type OpenOrderGroup } from './order-groups';
import { RepricePreviewLabel } from './RepricePreviewLabel';
import { useOrderReprice } from './use-order-reprice';

interface Props {
  chart: ChartImp;
  surface: RefObject<HTMLElement | null>;
  view: TradeView;
  priceStep: number;
  instrumentId: string;
}

/** The working orders of the chart's instrument, each on its price. */
export function ChartOpenOrdersOverlay({ chart, surface, view, priceStep, instrumentId }: Props) {
  const groups = useCtpTradingState(useMemo(() => createOpenOrderSelector(instrumentId), [instrumentId]));
  const scale = useSyncExternalStore(view.scale.subscribe, view.scale.getSnapshot);
  const labelScale = useSyncExternalStore(view.labelScale.subscribe, view.labelScale.getSnapshot);
  const select = useMemo(() => createAnchorSelector(groups), [groups]);
  const anchors = useSyncExternalStore(view.position.subscribe, () =>
    select(scale, labelScale, bandY(labelScale, view.position.getSnapshot()?.labelPrice)),
  );
  const present = useMemo(
    () => new Map(anchors.flatMap(({ group }) => group.orders.map((order) => [order.orderId, order]))),
    [anchors],
  );

  const ask = useAsk();
  const askToCancel = useCallback(
    (order: Order) => ask((close) => <CancelDialog order={order} onClose={close} />),
    [ask],
  );
  const reprice = useOrderReprice({ chart, surface, priceStep, present });
  const { state } = reprice;
  // The question about it may stand over the chart of another contract by now.
  const preview =
    state.phase !== 'idle' && state.preview.order.instrumentId.trim() === instrumentId
      ? state.preview
      : undefined;
  // It may trade on its way.
  const moved = preview && (present.get(preview.order.orderId) ?? preview.order);

  const cancelling = useBegunDeeds((deeds) => deeds.cancelling);
  const repricingOrderId = state.phase === 'submitting' ? state.preview.order.orderId : undefined;
  const isBusy = useCallback(
    ({ orderId }: Order) => cancelling.has(orderId) || orderId === repricingOrderId,
    [cancelling, repricingOrderId],
  );
  const press = useSteadyHandler(reprice.press);
  const isSource = ({ orders }: OpenOrderGroup) =>
    orders.length === 1 && orders[0]?.orderId === preview?.order.orderId;
  return (
    <>
      <OrderLines anchors={anchors} scale={scale} priceStep={priceStep} preview={preview} />
      {anchors.map(({ group, labelY }) => (
        <OrderLabel
          key={group.id}
          group={group}
          isBusy={isBusy}
          y={labelY}
          price={formatLadderPrice(group.price, priceStep)}
          isSource={isSource(group)}
          canDrag={reprice.canDrag(group)}
          onPress={press}
          onCancel={askToCancel}
        />
      ))}
      {preview && moved && (
        <RepricePreviewLabel
          scale={scale}
          preview={preview}
          order={moved}
          isSubmitting={state.phase === 'submitting'}
        />
      )}
    </>
  );
}
