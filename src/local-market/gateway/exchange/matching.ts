import type { PriceLevel } from '../../market/futures/underlying-market';
import type { Quote } from '../contracts/quote';
import type { Order, OrderTerms } from './order';

type Opposing = Pick<Quote, 'bids' | 'asks'>;

/** The offers that an order may take at once, the best first. */
export function reachableLevels(
  { side, priceType, price }: Pick<OrderTerms, 'side' | 'priceType' | 'price'>,
  { bids, asks }: Opposing,
): readonly PriceLevel[] {
  const levels = side === 'BUY' ? asks : bids;
  if (priceType === 'MARKET') return levels;
  if (priceType === 'BEST') return levels.slice(0, 1);
  return levels.filter((level) => (side === 'BUY' ? level.price <= price : level.price >= price));
}

/** Leaves out the lots at the front that others have taken already. */
export function withoutTaken(levels: readonly PriceLevel[], taken: number): PriceLevel[] {
  let left = taken;
  return levels.flatMap(({ price, volume }) => {
    const gone = Math.min(volume, left);
    left -= gone;
    return gone < volume ? [{ price, volume: volume - gone }] : [];
  });
}

/** What an order gets of the offers; all or nothing for "FOK". */
export function takeLevels(
  wanted: number,
  levels: readonly PriceLevel[],
  timeInForce: OrderTerms['timeInForce'],
): PriceLevel[] {
  const offered = levels.reduce((sum, { volume }) => sum + volume, 0);
  if (timeInForce === 'FOK' && offered < wanted) return [];
  let missing = wanted;
  return levels.flatMap(({ price, volume }) => {
    const part = Math.min(volume, missing);
    missing -= part;
    return part > 0 ? [{ price, volume: part }] : [];
  });
}

/** Lots that stand before a new order at its own price. */
export function queueAheadOf(
  { side, price }: Pick<OrderTerms, 'side' | 'price'>,
  { bids, asks }: Opposing,
): number {
  const own = side === 'BUY' ? bids : asks;
  return own.find((level) => level.price === price)?.volume ?? 0;
}

/**
 * What a resting order gets as the market moves on: everything offered at its price or better, and what was traded
 * at its price once the orders before it have had theirs.
 */
export function serveRestingOrder(
  order: Pick<Order, 'side' | 'price' | 'queueAhead'> & { readonly remaining: number },
  quote: Pick<Quote, 'bids' | 'asks' | 'last'>,
  tradedLots: number,
): { readonly volume: number; readonly queueAhead: number } {
  const { side, price, queueAhead, remaining } = order;
  const isPassed = side === 'BUY' ? quote.last < price : quote.last > price;
  const lotsHere = isPassed || quote.last === price ? tradedLots : 0;
  const ahead = isPassed ? 0 : queueAhead;
  const offered = reachableLevels({ side, price, priceType: 'LIMIT' }, quote).reduce(
    (sum, level) => sum + level.volume,
    0,
  );
  return {
    volume: Math.min(remaining, Math.max(offered, lotsHere - ahead)),
    queueAhead: Math.max(0, ahead - lotsHere),
  };
}
