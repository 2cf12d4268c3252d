import { gcd } from '@/strategy-core/math/strategy-math';
import { MAX_QUANTITY } from './leg-input';

interface Leg {
  readonly quantity: number;
}

/**
 * The lots of all legs after one of them was set to `next`, while they keep their ratio: a press on plus or minus is a
 * whole unit of the strategy. None when the ratio doesn't allow it.
 */
export function getLinkedQuantities<T extends Leg>(
  legs: readonly T[],
  changed: T,
  next: number,
  isStep = false,
): Map<T, number> | undefined {
  const units = gcd(legs.map(({ quantity }) => Math.abs(quantity))) || 1;
  const one = changed.quantity / units;
  const wanted = isStep ? units + (next - changed.quantity) * Math.sign(one) : next / one;
  if (!Number.isInteger(wanted) || wanted < 1) return undefined;
  const quantities = new Map(legs.map((leg) => [leg, (leg.quantity / units) * wanted]));
  return [...quantities.values()].every((lots) => Math.abs(lots) <= MAX_QUANTITY) ? quantities : undefined;
}
