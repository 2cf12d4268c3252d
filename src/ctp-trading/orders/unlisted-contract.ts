import { parseDay } from '@/shared-core/clock';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import type { TradingState } from '../state/trading-state';

export const UNLISTED_CONTRACT = '合约已不在交易列表中，可能已到期';

type Catalogue = Pick<TradingState, 'instruments' | 'instrumentCatalogStatus'>;

/** The counter's whole list of today lacks it. Nobody can tell while that list is still to come. */
export function isUnlistedContract(
  instrumentId: string,
  { instruments, instrumentCatalogStatus: { source, loading, stale } }: Catalogue,
): boolean {
  const isWhole = source === 'network' && !loading && !stale && instruments.length > 0;
  return isWhole && instrumentId !== '' && !indexInstruments(instruments).has(instrumentId);
}

/** The same, or the list is that of an earlier day and names a last day that is over. */
export function hasContractEnded(
  instrumentId: string,
  state: Catalogue & Pick<TradingState, 'tradingDay'>,
): boolean {
  const lastDay = parseDay(indexInstruments(state.instruments).get(instrumentId)?.expireDate ?? '');
  const today = parseDay(state.tradingDay);
  return isUnlistedContract(instrumentId, state) || (lastDay !== null && today !== null && lastDay < today);
}
