import type { Direction } from '@/ctp-trading/vocabulary/directions';
import { marginRateOf } from '../contracts/charges';
import type { Option, Outright } from '../contracts/contract';
import { exerciseValue } from './exec-order';

/** Exchanges that charge only the larger side of all months of a product. */
const LARGER_SIDE_EXCHANGES: readonly string[] = ['SHFE', 'INE', 'CFFEX'];

/** Out-of-the-money options are not let off with less than this part of the underlying's margin. */
const LEAST_OPTION_PART = 0.5;

/** The exchange's margin of one lot. */
export function marginOfLot(
  contract: Outright,
  side: Direction,
  price: number,
  underlyingPrice: number,
): number {
  if (contract.kind === 'future') return price * contract.multiplier * marginRateOf(contract);
  return side === 'LONG' ? 0 : shortOptionMargin(contract, price, underlyingPrice);
}

function shortOptionMargin(option: Option, premium: number, underlyingPrice: number): number {
  const { right, strike, multiplier, exchange } = option;
  const rate = marginRateOf(option);
  const outOfMoney = Math.max(0, -exerciseValue(option, underlyingPrice));
  // An index option has no underlying future to take the margin from; a put's least part counts from its strike.
  const isIndex = exchange === 'CFFEX';
  const relief = isIndex ? outOfMoney : outOfMoney / 2;
  const least = LEAST_OPTION_PART * rate * (isIndex && right === 'P' ? strike : underlyingPrice);
  return (premium + Math.max(rate * underlyingPrice - relief, least)) * multiplier;
}

/** A position with the margin that it would need alone. */
export interface MarginPosition {
  readonly contract: Outright;
  readonly side: Direction;
  readonly volume: number;
  readonly margin: number;
}

/** What all positions need together: opposite ones cover each other as far as their exchange lets them. */
export function totalMargin(positions: readonly MarginPosition[], savedBySpreads: number): number {
  const sides = new Map<string, Record<Direction, number>>();
  let total = -savedBySpreads;
  for (const { contract, side, margin } of positions) {
    if (contract.kind === 'option') {
      total += margin;
      continue;
    }
    const group = LARGER_SIDE_EXCHANGES.includes(contract.exchange) ? contract.productId : contract.id;
    const sums = sides.get(group) ?? { LONG: 0, SHORT: 0 };
    sums[side] += margin;
    sides.set(group, sums);
  }
  for (const { LONG, SHORT } of sides.values()) total += Math.max(LONG, SHORT);
  return total;
}
