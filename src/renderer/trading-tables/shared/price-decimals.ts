import type { TradingState } from '@/ctp-trading/state/trading-state';
import { getTickPrecision } from '@/shared-core/format/prices';
import { parseInstrumentId } from '@/shared-core/instruments/instrument-id';
import { resolveInstrumentPriceTick } from '../../order-tickets/instrument-price-tick';
import { useCtpTradingState } from '../../trading/provider/hooks';
import { isUsablePrice } from '../../trading/quotes/usable-price';

type Catalogue = Pick<TradingState, 'instruments' | 'products'>;

/** Two decimals, or as many as the contract's price step has: a treasury future moves by 0.005. */
export function priceDecimals(instrumentId: string, { instruments, products }: Catalogue): number {
  const tick = resolveInstrumentPriceTick(instrumentId, instruments, products);
  return Math.max(2, getTickPrecision(tick) ?? 2);
}

export const usePriceDecimals = (instrumentId: string): number =>
  useCtpTradingState((state) => priceDecimals(instrumentId, state));

/** The price of an order or trade, or null where there is none. A spread may really stand at 0 or below. */
export function readRecordedPrice(price: number | null | undefined, instrumentId: string): number | null {
  const isSpread = (price ?? 0) <= 0 && parseInstrumentId(instrumentId).kind === 'combination';
  return isUsablePrice(price, isSpread) ? price : null;
}
