import type { Order } from '@/ctp-trading/records/order';
import { ConfirmDialog } from '../../../../shared/order-tickets/panel/ConfirmDialog';
import { orderRemainingVolume } from '../../../../shared/order-tickets/ticket/replaced-order';
import { formatLadderPrice } from '../../../../shared/order-tickets/ticket/ticket-prices';
import { formatChartOrderSide } from './order-groups';
import type { RepricePreview } from './reprice-state';

interface Props {
  preview: RepricePreview;
  /** As it is now. */
  order: Order;
  onConfirm: () => void;
  onClose: () => void;
}

export function RepriceDialog({ preview: { price, priceStep }, order, onConfirm, onClose }: Props) {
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
      onConfirm={onConfirm}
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
