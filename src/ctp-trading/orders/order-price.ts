import { isDisplayablePrice } from '@/shared-core/format/prices';
import type { MarketTick } from '../records/market-tick';
import type { Direction } from '../vocabulary/directions';

type QuotedPrices = Pick<MarketTick, 'bidPrice1' | 'askPrice1' | 'lastPrice'>;

/**
 * The price of an order that follows the market in the given way, on a price step; 0 when there is none.
 * Unknown modes take the last price.
 */
export function resolveOrderPrice(
  direction: Direction,
  mode: string,
  market: QuotedPrices | null | undefined,
  tick: number,
): number {
  const price = market ? quotedPrice(direction === 'LONG', mode, market) : 0;
  return isDisplayablePrice(price) ? roundToTick(price, tick) : 0;
}

function quotedPrice(
  isBuy: boolean,
  mode: string,
  { bidPrice1, askPrice1, lastPrice }: QuotedPrices,
): number {
  switch (mode) {
    case 'opponent':
      return isBuy ? askPrice1 : bidPrice1;
    case 'queue':
      return isBuy ? bidPrice1 : askPrice1;
    case 'mid':
      return isDisplayablePrice(bidPrice1) && isDisplayablePrice(askPrice1) ? (bidPrice1 + askPrice1) / 2 : 0;
    default:
      return lastPrice;
  }
}

function roundToTick(price: number, tick: number): number {
  return Number.isFinite(tick) && tick > 0 ? Math.round(price / tick) * tick : price;
}
