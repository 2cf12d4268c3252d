import { isUnlistedContract, UNLISTED_CONTRACT } from '@/ctp-trading/orders/unlisted-contract';
import { isWaitingStop } from '@/ctp-trading/records/conditional-order';
import type { FollowedStop } from '@/ctp-trading/records/stop-order-result';
import { describeMissingLots } from '../../../shared/order-tickets/ticket/contended-lots';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { formatConditionalOrderStatus } from './conditional-order-state';

/** A stop that waits for a contract which trades no more will never protect anything. */
export function StopOrderStatus({ order }: { order: FollowedStop }) {
  const isInVain = useCtpTradingState(
    (state) => isWaitingStop(order) && isUnlistedContract(order.instrumentId, state),
  );
  const missingLots = useCtpTradingState((state) => describeMissingLots(order, state));
  if (isInVain) {
    return (
      <span className="text-muted-foreground" title={UNLISTED_CONTRACT}>
        合约已下市
      </span>
    );
  }
  if (missingLots) {
    return (
      <span className="text-warning" title={missingLots}>
        可平不足
      </span>
    );
  }
  const { label, color } = formatConditionalOrderStatus(order);
  return <span className={color}>{label}</span>;
}
