import { type ConditionalOrder, isWaitingStop } from '@/ctp-trading/records/conditional-order';
import { isUnlistedContract, UNLISTED_CONTRACT } from '../../order-tickets/unlisted-contract';
import { useCtpTradingState } from '../../trading/provider/hooks';
import { formatConditionalOrderStatus } from './conditional-order-state';

/** A stop that waits for a contract which trades no more will never protect anything. */
export function StopOrderStatus({ order }: { order: ConditionalOrder }) {
  const isInVain = useCtpTradingState(
    (state) => isWaitingStop(order) && isUnlistedContract(order.instrumentId, state),
  );
  if (isInVain) {
    return (
      <span className="text-muted-foreground" title={UNLISTED_CONTRACT}>
        合约已下市
      </span>
    );
  }
  const { label, color } = formatConditionalOrderStatus(order);
  return <span className={color}>{label}</span>;
}
