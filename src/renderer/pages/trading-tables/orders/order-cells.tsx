import { memo } from 'react';
import { isCancelable, type Order } from '@/ctp-trading/records/order';
import { findOrderTradeSummary } from '@/ctp-trading/records/trade';
import { Button } from '@/ui/Button';
import { findAmendRefusal } from '../../../shared/order-tickets/ticket/replaced-order';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { PriceCell } from '../shared/PriceCell';

type Numbered = Pick<Order, 'exchangeId' | 'orderSysId' | 'instrumentId'>;

/** Follows the order's trades by itself, so that none of them draws the table anew. */
export const AverageTradePriceCell = memo(function AverageTradePriceCell(order: Numbered) {
  const average = useCtpTradingState(
    ({ orderTradeSummaries }) => findOrderTradeSummary(orderTradeSummaries, order)?.averagePrice,
  );
  return (
    <PriceCell
      instrumentId={order.instrumentId}
      price={average ?? 0}
      // A combination may really have traded at 0.
      className={average === undefined ? 'text-muted-foreground' : undefined}
    />
  );
});

interface ActionsProps {
  order: Order;
  onCancel: (order: Order) => void;
  onAmend: (order: Order) => void;
}

/** What can be done with an order that still works, or may do so. */
export function OrderActions({ order, onCancel, onAmend }: ActionsProps) {
  if (!isCancelable(order)) return null;
  const refusal = findAmendRefusal(order);
  return (
    <>
      {order.priceType === 'LIMIT' && !order.isUnconfirmed && (
        <span title={refusal}>
          <Button variant="secondary" size="mini" disabled={Boolean(refusal)} onClick={() => onAmend(order)}>
            改单
          </Button>
        </span>
      )}
      <Button variant="destructive" size="mini" onClick={() => onCancel(order)}>
        撤单
      </Button>
    </>
  );
}
