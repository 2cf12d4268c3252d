import type { Instrument } from '../records/catalog';
import type { TradingState } from './trading-state';

/** The letters that an instrument id begins with, as they are written. */
export function getProductFromInstrument(instrumentId: string): string {
  return /^[A-Za-z]+/.exec(instrumentId)?.[0] ?? '';
}

export function getExchangeFromInstrument(instrumentId: string, instruments?: readonly Instrument[]): string {
  return instruments?.find((instrument) => instrument.instrumentId === instrumentId)?.exchangeId ?? '';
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
