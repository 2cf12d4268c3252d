import type { Settlement } from '@/ctp-trading/records/session';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';

const selectSettlement = ({ settlement }: TradingState) => settlement;
const selectIsConnected = ({ wsStatus }: TradingState) => wsStatus === 'connected';

/** The statement, while somebody waits for the answer. After a lost link nobody does, until it is asked again. */
export function useSettlementQuestion(): Settlement {
  const settlement = useCtpTradingState(selectSettlement);
  const isConnected = useCtpTradingState(selectIsConnected);
  return isConnected ? settlement : { ...settlement, visible: false };
}
