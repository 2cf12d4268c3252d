/*
 * Gathers what the ladder must know about its contract from the instruments and products in the
 * trading state. A contract that the catalogue lacks still yields a full record, with empty names
 * and a tick resolved by other means, so callers need no separate case for it.
 */
import { useMemo } from 'react';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { resolveInstrumentPriceTick } from '../../shared/order-tickets/prices/instrument-price-tick';
import { isCombination } from '../../shared/order-tickets/prices/quoted-price';
import {
  type CombinationLegs,
  listedCombinationLegs,
} from '../../shared/trading/instruments/combination-legs';
import { useCtpTradingState } from '../../shared/trading/provider/hooks';

/** The contract that a ladder shows. */
export interface LadderContract {
  readonly instrumentId: string;
  /** Empty when the catalogue does not know it. */
  readonly exchangeId: string;
  readonly productClass: string;
  /**
   * Is 1 while no contract is chosen.
   */
  readonly tick: number;
  /**
   * Looked up only for a combination, undefined for other classes.
   */
  readonly legs: CombinationLegs | undefined;
}

export function useLadderContract(instrumentId: string): LadderContract {
  const instruments = useCtpTradingState((state) => state.instruments);
  const products = useCtpTradingState((state) => state.products);
  // Keeps the same object until the contract or the lists change, so it can serve as a dependency.
  return useMemo(() => {
    const byId = indexInstruments(instruments);
    const { exchangeId = '', productClass = '' } = byId.get(instrumentId) ?? {};
    return {
      instrumentId,
      exchangeId,
      productClass,
      tick: instrumentId ? resolveInstrumentPriceTick(instrumentId, instruments, products) : 1,
      legs: isCombination(productClass) ? listedCombinationLegs(instrumentId, byId) : undefined,
    };
  }, [instrumentId, instruments, products]);
}
