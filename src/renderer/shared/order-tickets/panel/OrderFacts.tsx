import { useCtpTradingState } from '../../trading/provider/hooks';
import { describeOrder } from '../ticket/describe-order';

/** Below a question about an order: which one it is. */
export function OrderFacts({ order }: { order: Parameters<typeof describeOrder>[0] }) {
  const text = useCtpTradingState((state) => describeOrder(order, state));
  return <p className="mt-1 text-muted-foreground tabular-nums">{text}</p>;
}
