import { formatExactPrice, getTickPrecision } from '@/shared-core/format/prices';
import { isLadderQuotePrice } from '../prices/quoted-price';
import type { OrderTicketDraft } from './ticket-draft';

/** With as many decimals as the price step has, and without one all that the price has: never another price. */
export function formatLadderPrice(price: number, tick: number | undefined): string {
  const decimals = getTickPrecision(tick);
  return decimals === undefined ? formatExactPrice(price) : price.toFixed(decimals);
}

/** A quoted price, or a dash where nobody quotes; a combination may stand at 0 and below. */
export const formatQuotedPrice = (
  price: number | undefined,
  tick: number | undefined,
  productClass?: string,
): string => (isLadderQuotePrice(price, productClass) ? formatLadderPrice(price, tick) : '--');

/** Money paid is negative, money received positive. */
export function formatSignedOrderTicketPrice(price: number, tick: number | undefined): string {
  return (price > 0 ? '+' : '') + formatLadderPrice(price, tick);
}

/** What one unit of a strategy brings, or costs when negative. */
export function resolveNetLimitPrice({ legs }: Pick<OrderTicketDraft, 'legs'>): number {
  const net = legs.reduce(
    (sum, { side, price, ratioQuantity }) => sum + (side === 'sell' ? price : -price) * ratioQuantity,
    0,
  );
  return Number(net.toFixed(10));
}
