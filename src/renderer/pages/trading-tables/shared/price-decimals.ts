import type { TradingState } from '@/ctp-trading/state/trading-state';
import { getTickPrecision } from '@/shared-core/format/prices';
import { parseInstrumentId } from '@/shared-core/instruments/instrument-id';
import { findInstrumentPriceTick } from '../../../shared/order-tickets/prices/instrument-price-tick';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { isUsablePrice } from '../../../shared/trading/quotes/usable-price';

type Catalogue = Pick<TradingState, 'instruments' | 'products'>;

/**
 * Two decimals, or as many as the contract's price step has: a treasury future moves by 0.005. Undefined where nobody
 * knows the step.
 */
export function priceDecimals(
  instrumentId: string,
  { instruments, products }: Catalogue,
): number | undefined {
  const decimals = getTickPrecision(findInstrumentPriceTick(instrumentId, instruments, products));
  return decimals === undefined ? undefined : Math.max(2, decimals);
}

export const usePriceDecimals = (instrumentId: string): number | undefined =>
  useCtpTradingState((state) => priceDecimals(instrumentId, state));

/** The price of an order or trade, or null where there is none. A spread may really stand at 0 or below. */
export function readRecordedPrice(price: number | null | undefined, instrumentId: string): number | null {
  const isSpread = (price ?? 0) <= 0 && parseInstrumentId(instrumentId).kind === 'combination';
  return isUsablePrice(price, isSpread) ? price : null;
}
