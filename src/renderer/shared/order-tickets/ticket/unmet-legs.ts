import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { isUsablePrice } from '../../trading/quotes/usable-price';
import { readTopOfBook } from '../prices/quoted-price';
import type { TicketLeg } from './ticket-draft';
import { formatLadderPrice } from './ticket-prices';

/**
 * The market may leave the limit of one contract and still meet that of another, which then trades alone. Says of which
 * contracts that is true now; undefined when all would trade, or none.
 */
export function describeUnmetLegs(
  legs: readonly TicketLeg[],
  quotes: ReadonlyMap<string, MarketTick>,
): string | undefined {
  const known = legs.filter(({ instrumentId, price }) => isUsablePrice(price) && quotes.has(instrumentId));
  const reasons = known.map((leg) => findUnmetLimit(leg, quotes.get(leg.instrumentId)));
  const unmet = reasons.filter((reason) => reason !== undefined);
  return unmet.length > 0 && unmet.length < known.length
    ? `${unmet.join('、')}，可能只成交其余合约`
    : undefined;
}

function findUnmetLimit(
  { instrumentId, side, price, priceStep }: TicketLeg,
  quote: MarketTick | undefined,
): string | undefined {
  const { bid, ask } = readTopOfBook(quote);
  const [opponent, name, isMet] =
    side === 'buy' ? [ask, '卖', price >= (ask ?? Infinity)] : [bid, '买', price <= (bid ?? -Infinity)];
  if (isMet) return undefined;
  if (opponent === undefined) return `${instrumentId} 暂无${name}价`;
  const [limit, best] = [price, opponent].map((value) => formatLadderPrice(value, priceStep));
  return `${instrumentId} 限价 ${limit} ${side === 'buy' ? '低于' : '高于'}${name}一 ${best}`;
}
