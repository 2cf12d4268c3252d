import { useMemo, useState } from 'react';
import { Button } from '@/ui/Button';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { pendingOrders } from '../shared/newest-first';
import { CancelOrdersDialog } from './CancelOrdersDialog';

/** How many orders work, and the way to cancel them together. */
export function CancelOrdersButton() {
  const orders = useCtpTradingState((state) => state.orders);
  const pending = useMemo(() => pendingOrders(orders), [orders]);
  const [isAsking, setAsking] = useState(false);
  return (
    <>
      {pending.length > 0 && (
        <Button variant="ghost" size="mini" className="text-destructive" onClick={() => setAsking(true)}>
          全部撤单 {pending.length}
        </Button>
      )}
      {isAsking && <CancelOrdersDialog orders={pending} onClose={() => setAsking(false)} />}
    </>
  );
}
