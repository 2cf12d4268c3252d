import { OptionPricingCalculator } from '@/strategy-core/pricing/option-pricing-calculator';

/** How likely prices are at the end of some days. */
export interface PriceOutlook {
  price: number;
  days: number;
  volatility: number;
}

export interface DistributionMarker {
  at: number;
  chance: number;
}

const MARKED_MOVES = [1, -1, 2, -2, 3, -3];

export function getChances(outlook: PriceOutlook, target: number): { above: number; below: number } {
  return OptionPricingCalculator.chanceOfTarget(outlook.price, target, outlook.days, outlook.volatility);
}

/** 1 at the present price, falling towards 0 away from it. */
export function calculateProbability(outlook: PriceOutlook, target: number): number {
  const { above, below } = getChances(outlook, target);
  return 4 * above * below;
}

/** One, two and three implied moves to both sides; none while nothing is expected to move. */
export function buildDistributionMarkers(outlook: PriceOutlook, impliedMove: number): DistributionMarker[] {
  if (!(impliedMove > 0)) return [];
  return MARKED_MOVES.map((moves) => {
    const at = outlook.price + moves * impliedMove;
    return { at, chance: calculateProbability(outlook, at) };
  });
}
