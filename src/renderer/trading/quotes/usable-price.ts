import { isTradableSpreadPrice } from '@/ctp-trading/orders/order-price';

/**
 * Whether a quoted price is one. A missing price comes as 0 or as an absurdly large number; only a spread, as a
 * difference of prices, may really stand at 0 or below.
 */
export function isUsablePrice(price: number | null | undefined, isSpread = false): price is number {
  return price !== null && price !== undefined && isTradableSpreadPrice(price) && (isSpread || price > 0);
}

/** The live price as long as there is one. */
export function pickEffectivePrice(livePrice: number | null | undefined, snapshotPrice: number): number {
  return isUsablePrice(livePrice) ? livePrice : snapshotPrice;
}
