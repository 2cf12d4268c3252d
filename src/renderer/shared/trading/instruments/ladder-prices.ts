import { PRODUCT_CLASS } from '@/ctp-trading/records/catalog';
import {
  isDisplayablePrice,
  isTradableSpreadQuotePrice,
  roundPriceToTick,
} from '@/shared-core/format/prices';
import { type CombinationQuote, withoutMissingPrices } from './synthetic-quote';

const isCombination = (productClass: string) => productClass === PRODUCT_CLASS.combination;

/** Whether an order may be sent at a price that somebody typed or clicked. */
export function isManualLadderOrderPrice(price: number, tick: number, productClass: string): boolean {
  if (!Number.isFinite(tick) || tick <= 0) return false;
  const isPrice = isCombination(productClass) ? isTradableSpreadQuotePrice : isDisplayablePrice;
  return isPrice(price) && Math.abs(roundPriceToTick(price, tick) - price) <= tick * 1e-6;
}

/** Bit 1: a buy finds somebody who sells. Bit 2: a sell finds somebody who buys. */
export function ladderOpponentAvailability(
  market: CombinationQuote | undefined,
  productClass: string,
): number {
  if (!market) return 0;
  const { askPrice1, bidPrice1 } = isCombination(productClass) ? withoutMissingPrices(market) : market;
  const isPrice = isCombination(productClass) ? isTradableSpreadQuotePrice : isDisplayablePrice;
  return (isPrice(askPrice1) ? 1 : 0) | (isPrice(bidPrice1) ? 2 : 0);
}
