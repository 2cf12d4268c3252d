import type { PriceMode } from '@/ctp-trading/records/conditional-order';
import { roundPriceToTick } from '@/shared-core/format/prices';
import type { OrderSide } from '@/strategy-core/legs/leg-types';
import type { CombinationQuote } from '../../trading/instruments/synthetic-quote';
import { PRICE_MODE_MATCH_ORDER, resolveTicketPriceModePrice } from './price-modes';
import { isLadderQuotePrice } from './quoted-price';

interface OrderPriceQuestion {
  side: OrderSide;
  market: CombinationQuote | undefined;
  tick: number;
  productClass: string | undefined;
  defaultPriceMode: PriceMode;
  requestedPrice: number | undefined;
  fallbackPrice: number;
}

export interface OrderPrice {
  readonly price: number;
  /** The way in which the market gives this price; undefined when it gives it in none. */
  readonly priceMode: PriceMode | undefined;
}

/** The price that a new ticket opens with: the wanted one, else the market's, else the caller's last resort. */
export function resolveSingleOrderPrice(question: OrderPriceQuestion): OrderPrice | undefined {
  const { side, market, tick, productClass, defaultPriceMode, requestedPrice, fallbackPrice } = question;
  const priceOf = (mode: PriceMode) => resolveTicketPriceModePrice(side, mode, market, tick, productClass);

  const wanted = requestedPrice === undefined ? undefined : roundPriceToTick(requestedPrice, tick);
  if (isLadderQuotePrice(wanted, productClass)) {
    const isWanted = (mode: PriceMode) => roundPriceToTick(priceOf(mode) ?? Number.NaN, tick) === wanted;
    return { price: wanted, priceMode: PRICE_MODE_MATCH_ORDER.find(isWanted) };
  }
  const price = priceOf(defaultPriceMode);
  if (price !== undefined) return { price, priceMode: defaultPriceMode };
  // 0 is how callers say that they know none, also of a combination.
  const hasFallback = fallbackPrice !== 0 && isLadderQuotePrice(fallbackPrice, productClass);
  return hasFallback ? { price: fallbackPrice, priceMode: 'last' } : undefined;
}
