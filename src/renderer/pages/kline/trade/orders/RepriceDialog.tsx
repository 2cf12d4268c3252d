import { useEffect } from 'react';
import { ConfirmDialog } from '../../../../shared/order-tickets/panel/ConfirmDialog';
import { orderRemainingVolume } from '../../../../shared/order-tickets/ticket/replaced-order';
import { formatLadderPrice } from '../../../../shared/order-tickets/ticket/ticket-prices';
import { stepReprice, useBegunDeeds } from './begun-deeds';
import { formatChartOrderSide } from './order-groups';
import type { RepricePreview } from './reprice-state';
import { useAskedOrder } from './use-asked-order';
import { useReprice } from './use-reprice';

/** The chart shows the new price for as long as this is open, and until it is known how the change ended. */
export function RepriceDialog({ preview, onClose }: { preview: RepricePreview; onClose: () => void }) {
  const { price, priceStep } = preview;
  const order = useAskedOrder(preview.order, 'reprice', onClose);
  const reprice = useReprice();
  useEffect(() => () => stepReprice({ type: 'give-up' }), []);

  const confirm = () => {
    if (useBegunDeeds.getState().reprice.phase !== 'confirming') return;
    stepReprice({ type: 'confirm' });
    void reprice(order, price, priceStep).finally(() => stepReprice({ type: 'complete' }));
  };
  const rows = [
    ['合约', order.instrumentId],
    ['编号', order.orderSysId.trim() || '-'],
    ['方向', formatChartOrderSide(order)],
    ['价格', `${formatLadderPrice(order.price, priceStep)} → ${formatLadderPrice(price, priceStep)}`],
    ['预计剩余', `${orderRemainingVolume(order)} 手`],
  ];
  return (
    <ConfirmDialog
      scope="chart-order-reprice"
      title="确认改价"
      confirmLabel="确认改价"
      isHarmless={true}
      onConfirm={confirm}
      onClose={onClose}
    >
      <dl className="grid grid-cols-[auto_1fr] gap-x-4 gap-y-1 tabular-nums">
        {rows.map(([label, value]) => (
          <div key={label} className="contents">
            <dt className="text-muted-foreground">{label}</dt>
            <dd className="text-right">{value}</dd>
          </div>
        ))}
      </dl>
      <p className="mt-2 text-muted-foreground">
        将先撤销原委托，交易所确认撤单后，再按最终剩余数量报入新委托。
      </p>
    </ConfirmDialog>
  );
}
