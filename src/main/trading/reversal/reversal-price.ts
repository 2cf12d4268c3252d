import { resolveOrderPrice } from '@/ctp-trading/orders/order-price';
import type { Instrument } from '@/ctp-trading/records/catalog';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import type { ReversePositionTask } from '@/ctp-trading/records/reverse-position-task';

export type GetMarketData = (instrumentId: string) => MarketTick | undefined;

export function findTrimmedInstrument(
  instruments: readonly Instrument[],
  instrumentId: string,
): Instrument | undefined {
  const target = instrumentId.trim();
  return instruments.find((instrument) => instrument.instrumentId.trim() === target);
}

/** What a reversing order costs at this moment; 0 without an instrument or a usable quote. */
export function findReversalPrice(
  target: Pick<ReversePositionTask, 'instrumentId' | 'reverseDirection'>,
  priceMode: string,
  instruments: readonly Instrument[],
  getMarketData: GetMarketData,
): number {
  const instrument = findTrimmedInstrument(instruments, target.instrumentId);
  if (!instrument) return 0;
  const tick = getMarketData(target.instrumentId);
  return resolveOrderPrice(target.reverseDirection, priceMode, tick, instrument.priceTick);
}
