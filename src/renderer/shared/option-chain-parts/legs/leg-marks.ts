import type { UnderlyingLeg } from '@/strategy-core/legs/leg-types';
import type { PickedLegs } from '../../order-tickets/chain-order/picked-legs';
import { buildOptionLegSelectionKey } from '../model/chain-rows';

/** The cells of a table whose legs are picked, whatever month they are of. */
export const selectedLegKeys = ({ optionLegs }: Pick<PickedLegs, 'optionLegs'>): ReadonlySet<string> =>
  new Set(optionLegs.map(buildOptionLegSelectionKey));

/** The price of the underlying that is picked in this month. */
export function selectedUnderlyingSide(
  [leg]: readonly UnderlyingLeg[],
  expiration: string,
): 'bid' | 'ask' | undefined {
  if (leg?.expiration !== expiration) return undefined;
  return leg.orderSide === 'sell' ? 'bid' : 'ask';
}
