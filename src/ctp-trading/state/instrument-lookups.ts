import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import type { Instrument } from '../records/catalog';
import type { Position, Positions } from '../records/position';
import { isTerminalReversePositionStatus } from '../requests/reverse-position-task';
import type { TradingState } from './trading-state';

export function getExchangeFromInstrument(
  instrumentId: string,
  instruments: readonly Instrument[] = [],
): string {
  return indexInstruments(instruments).get(instrumentId)?.exchangeId ?? '';
}

/** Counters may leave out where a position is held, and without its exchange nothing can be closed. */
export function withExchanges(positions: Positions, instruments: readonly Instrument[]): Positions {
  const complete = (held: Position): Position =>
    held.exchangeId
      ? held
      : { ...held, exchangeId: getExchangeFromInstrument(held.instrumentId, instruments) };
  return Object.fromEntries(Object.entries(positions).map(([key, held]) => [key, complete(held)]));
}

/** The instruments that quotes are needed for whatever the windows show: those held, or being reversed. */
export function deriveMarketSubscriptionSymbols({
  positions,
  reversePositionTasks,
}: Pick<TradingState, 'positions' | 'reversePositionTasks'>): string[] {
  const symbols = new Set<string>();
  for (const position of Object.values(positions)) {
    const instrumentId = position.instrumentId.trim();
    if (position.position > 0 && instrumentId) symbols.add(instrumentId);
  }
  // Closed, and not opened the other way yet: that has its price from the next quotes.
  for (const { instrumentId, status } of reversePositionTasks) {
    if (!isTerminalReversePositionStatus(status)) symbols.add(instrumentId.trim());
  }
  return [...symbols];
}
