import { isDisplayablePrice, isTradableSpreadQuotePrice } from '@/shared-core/format/prices';

/**
 * Whether a quoted price is one. A missing price comes as 0 or as an absurdly large number; only a spread, as a
 * difference of prices, may really stand at 0 or below.
 */
export function isUsablePrice(price: number | null | undefined, isSpread = false): price is number {
  return isSpread ? isTradableSpreadQuotePrice(price) : isDisplayablePrice(price);
}

/** The live price as long as there is one. */
export function pickEffectivePrice(livePrice: number | null | undefined, snapshotPrice: number): number {
  return isUsablePrice(livePrice) ? livePrice : snapshotPrice;
}
