/*
 * Shows a button with the number of pending orders and opens the dialog that cancels them. The
 * dialog gets no orders from here; it reads the store itself and so keeps up with changes after
 * the click.
 */
import { useMemo } from 'react';
import { Button } from '@/ui/Button';
import { useAsk } from '../../../shared/order-tickets/questions/open-questions';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { pendingOrders } from '../shared/newest-first';
import { CancelOrdersDialog } from './CancelOrdersDialog';

/** How many orders work, and the way to cancel them together. */
export function CancelOrdersButton() {
  const orders = useCtpTradingState((state) => state.orders);
  const pending = useMemo(() => pendingOrders(orders), [orders]);
  const ask = useAsk();
  // With nothing pending this yields false, which React renders as nothing.
  return (
    pending.length > 0 && (
      <Button
        variant="ghost"
        size="mini"
        className="text-destructive"
        onClick={() => ask((close) => <CancelOrdersDialog onClose={close} />)}
      >
        全部撤单 {pending.length}
      </Button>
    )
  );
}
