import type { PriceMode } from '@/ctp-trading/records/conditional-order';
import { roundPriceToTick } from '@/shared-core/format/prices';
import type { OrderSide } from '@/strategy-core/legs/leg-types';
import type { CombinationQuote } from '../../trading/instruments/synthetic-quote';
import { isLadderQuotePrice, noPriceOf, readTopOfBook } from './quoted-price';

/** The ways in which a price follows the market, as they are offered. */
export const PRICE_MODE_OPTIONS: readonly { readonly value: PriceMode; readonly label: string }[] = [
  { value: 'opponent', label: '对价' },
  { value: 'queue', label: '排队价' },
  { value: 'last', label: '最新价' },
  { value: 'mid', label: '中间价' },
];

/** A price that the user asked for is taken as the first of these modes that gives it. */
export const PRICE_MODE_MATCH_ORDER: readonly PriceMode[] = ['opponent', 'queue', 'mid', 'last'];

/** Half way between the best prices, on the price step; 0, of a combination NaN, when one of them is missing. */
export function resolveMidPrice(
  market: CombinationQuote | undefined,
  tick: number,
  productClass?: string,
): number {
  const { bid, ask } = readTopOfBook(market, productClass);
  return bid === undefined || ask === undefined
    ? noPriceOf(productClass)
    : roundPriceToTick((bid + ask) / 2, tick);
}

/**
 * The price of a new order that follows the market in the given way; 0, of a combination NaN, when there is none.
 * Only the middle is sure to lie on the price step.
 */
export function resolveTopOrderPrice(
  side: OrderSide,
  mode: PriceMode,
  market: CombinationQuote | undefined,
  tick = 1,
  productClass?: string,
): number {
  const { last, bid, ask } = readTopOfBook(market, productClass);
  const [opponent, own] = side === 'buy' ? [ask, bid] : [bid, ask];
  const none = noPriceOf(productClass);
  switch (mode) {
    case 'opponent':
      return opponent ?? last ?? none;
    case 'queue':
      return own ?? none;
    case 'last':
      return last ?? none;
    case 'mid':
      return bid === undefined || ask === undefined
        ? (last ?? none)
        : resolveMidPrice(market, tick, productClass);
    default:
      return none;
  }
}

/** The same for a ticket's leg; undefined when there is no price. */
export function resolveTicketPriceModePrice(
  side: OrderSide,
  mode: PriceMode,
  market: CombinationQuote | undefined,
  tick?: number,
  productClass?: string,
): number | undefined {
  const price = resolveTopOrderPrice(side, mode, market, tick, productClass);
  return isLadderQuotePrice(price, productClass) ? price : undefined;
}
