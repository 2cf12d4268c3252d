import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import type { Instrument } from '../records/catalog';
import type { TradingState } from './trading-state';

export function getExchangeFromInstrument(
  instrumentId: string,
  instruments: readonly Instrument[] = [],
): string {
  return indexInstruments(instruments).get(instrumentId)?.exchangeId ?? '';
}

/** The instruments that quotes are needed for whatever the windows show: those held. */
export function deriveMarketSubscriptionSymbols(state: Pick<TradingState, 'positions'>): string[] {
  const symbols = new Set<string>();
  for (const position of Object.values(state.positions)) {
    const instrumentId = position.instrumentId.trim();
    if (position.position > 0 && instrumentId) symbols.add(instrumentId);
  }
  return [...symbols];
}
