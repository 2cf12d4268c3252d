import { resolveOrderPrice } from '@/ctp-trading/orders/order-price';
import { resolvePriceTick } from '@/ctp-trading/orders/price-tick';
import type { Instrument } from '@/ctp-trading/records/catalog';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { hasLiveQuotes } from '@/ctp-trading/records/session-health';
import type { ReversePositionTask } from '@/ctp-trading/requests/reverse-position-task';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';

export type GetMarketData = (instrumentId: string) => MarketTick | undefined;

export function findTrimmedInstrument(
  instruments: readonly Instrument[],
  instrumentId: string,
): Instrument | undefined {
  return indexInstruments(instruments).get(instrumentId.trim());
}

/** What a reversing order costs at this moment; 0 without an instrument, a usable quote or a stream of quotes. */
export function findReversalPrice(
  target: Pick<ReversePositionTask, 'instrumentId' | 'reverseDirection'>,
  priceMode: string,
  state: TradingState,
  getMarketData: GetMarketData,
): number {
  const instrument = findTrimmedInstrument(state.instruments, target.instrumentId);
  if (!instrument || !hasLiveQuotes(state)) return 0;
  const tick = getMarketData(target.instrumentId);
  return resolveOrderPrice(target.reverseDirection, priceMode, tick, resolvePriceTick(instrument));
}

/** Why there was none. */
export function describeMissingPrice(state: TradingState, action: string): string {
  return hasLiveQuotes(state)
    ? `无法获取有效的${action}价格`
    : `行情已中断，无法自动确定${action}价格，请核对行情后手动下单`;
}
