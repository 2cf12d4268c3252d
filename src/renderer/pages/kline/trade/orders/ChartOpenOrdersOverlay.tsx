import { type RefObject, useCallback, useMemo, useSyncExternalStore } from 'react';
import type { ChartImp } from '@/charts/candlestick/chart';
import type { Order } from '@/ctp-trading/records/order';
import { useSteadyHandler } from '@/ui/use-latest';
import { ConfirmDialog } from '../../../../shared/order-tickets/panel/ConfirmDialog';
import { OrderFacts } from '../../../../shared/order-tickets/panel/OrderFacts';
import { formatLadderPrice } from '../../../../shared/order-tickets/ticket/ticket-prices';
import { bandY } from '../price-scale';
import type { TradeView } from '../use-trade-view';
import { OrderLabel } from './OrderLabel';
import { OrderLines } from './OrderLines';
import { createAnchorSelector } from './order-anchors';
import type { OpenOrderGroup } from './order-groups';
import { RepriceDialog } from './RepriceDialog';
import { RepricePreviewLabel } from './RepricePreviewLabel';
import { useOrderCancel } from './use-order-cancel';
import { useOrderReprice } from './use-order-reprice';

export interface OrderDesk {
  readonly groups: readonly OpenOrderGroup[];
  /** The order whose price is being changed. */
  readonly repricingOrderId: string | undefined;
  /** Tells the user how it went; yields false when the order surely works on. */
  readonly onCancel: (order: Order) => Promise<boolean>;
  /** Tells the user how it went. */
  readonly onReprice: (order: Order, price: number) => Promise<void>;
  /** The order has gone before what was asked for it was confirmed. */
  readonly onOrderGone: (order: Order, deed: 'cancel' | 'reprice') => void;
}

interface Props {
  chart: ChartImp;
  surface: RefObject<HTMLElement | null>;
  view: TradeView;
  priceStep: number;
  desk: OrderDesk;
}

/** The working orders of the chart's instrument, each on its price. */
export function ChartOpenOrdersOverlay({ chart, surface, view, priceStep, desk }: Props) {
  const { groups, repricingOrderId } = desk;
  const scale = useSyncExternalStore(view.scale.subscribe, view.scale.getSnapshot);
  const select = useMemo(() => createAnchorSelector(groups), [groups]);
  const anchors = useSyncExternalStore(view.position.subscribe, () =>
    select(scale, bandY(scale, view.position.getSnapshot()?.labelPrice)),
  );
  const present = useMemo(
    () => new Map(anchors.flatMap(({ group }) => group.orders.map((order) => [order.orderId, order]))),
    [anchors],
  );

  const cancel = useOrderCancel({
    present,
    onCancel: desk.onCancel,
    onOrderGone: (order) => desk.onOrderGone(order, 'cancel'),
  });
  const reprice = useOrderReprice({
    chart,
    surface,
    priceStep,
    present,
    isBusy: repricingOrderId !== undefined,
    onReprice: desk.onReprice,
    onOrderGone: (order) => desk.onOrderGone(order, 'reprice'),
  });
  const { state } = reprice;
  const preview = state.phase === 'idle' ? undefined : state.preview;
  // It may trade on its way.
  const moved = preview && (present.get(preview.order.orderId) ?? preview.order);

  const { underWay, ask } = cancel;
  const isBusy = useCallback(
    ({ orderId }: Order) => underWay.has(orderId) || orderId === repricingOrderId,
    [underWay, repricingOrderId],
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
          onCancel={ask}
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
      {state.phase === 'confirming' && moved && (
        <RepriceDialog
          preview={state.preview}
          order={moved}
          onConfirm={() => void reprice.confirm()}
          onClose={reprice.giveUp}
        />
      )}
      {cancel.target && (
        <CancelDialog
          key={cancel.target.orderId}
          order={present.get(cancel.target.orderId) ?? cancel.target}
          onConfirm={cancel.confirm}
          onClose={cancel.close}
        />
      )}
    </>
  );
}

interface CancelDialogProps {
  order: Order;
  onConfirm: (order: Order) => Promise<boolean>;
  onClose: (order: Order) => void;
}

const CancelDialog = ({ order, onConfirm, onClose }: CancelDialogProps) => (
  <ConfirmDialog
    scope="chart-order-cancel"
    title="确认撤单"
    confirmLabel="确定撤单"
    onConfirm={() => onConfirm(order)}
    onClose={() => onClose(order)}
  >
    确定撤销 {order.instrumentId} 的委托 {order.orderSysId.trim()} 吗？
    <OrderFacts order={order} />
  </ConfirmDialog>
);
