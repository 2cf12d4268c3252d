import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import type { Contract, Outright } from '../contracts/contract';
import type { OrderSide } from './book-fill';
import type { OrderTerms } from './order';

/** What an order does to one contract: a spread is bought by buying its near month and selling the far one. */
export interface Leg {
  readonly contract: Outright;
  readonly side: OrderSide;
  readonly offset: Offset;
  readonly hedgeFlag: string;
}

export function legsOf(
  contract: Contract,
  { side, offset, hedgeFlag }: Pick<OrderTerms, 'side' | 'offset' | 'hedgeFlag'>,
): readonly Leg[] {
  if (contract.kind !== 'spread') return [{ contract, side, offset, hedgeFlag }];
  const { near, far } = contract;
  return [
    { contract: near, side, offset, hedgeFlag },
    { contract: far, side: side === 'BUY' ? 'SELL' : 'BUY', offset, hedgeFlag },
  ];
}
