import type { DevlensLeg } from '@/http/deviations/deviations-contract';
import { isFiniteNumber } from '@/shared-core/format/numbers';

export interface PayoffPlot {
  /** Price of the underlying at expiry, and yuan that one group is worth there after fees. */
  readonly points: readonly (readonly [price: number, value: number])[];
  readonly strikes: readonly number[];
  /** The ends of what is drawn; 0 always lies between them. */
  readonly low: number;
  readonly high: number;
}

type PricedLeg = DevlensLeg & { px: number; qty: number };

const isPriced = (leg: DevlensLeg): leg is PricedLeg =>
  [leg.strike, leg.px, leg.qty].every(isFiniteNumber) && leg.qty !== null && leg.qty > 0;

/** What one group of an event's legs is worth at expiry; nothing when a figure is missing. */
export function payoff(
  legs: readonly DevlensLeg[] | undefined,
  multiplier: number | null | undefined,
  fee: number | null | undefined,
): PayoffPlot | undefined {
  if (!legs?.length || !isFiniteNumber(multiplier) || !isFiniteNumber(fee)) return undefined;
  const priced = legs.filter(isPriced);
  if (priced.length < legs.length) return undefined;

  const strikes = [...new Set(legs.map(({ strike }) => strike))].sort((a, b) => a - b);
  const [lowest, highest] = [strikes[0]!, strikes.at(-1)!];
  const span = highest - lowest || Math.max(lowest * 0.1, 1);
  const prices = new Set([Math.max(0, lowest - span / 2), ...strikes, highest + span / 2]);
  const valueAt = (price: number) =>
    priced.reduce((sum, { strike, px, qty, opt, side }) => {
      const intrinsic = Math.max(0, opt === 'C' ? price - strike : strike - price);
      return sum + (side === 'ask' ? 1 : -1) * (intrinsic - px) * multiplier * qty;
    }, -fee);

  const points = [...prices].map((price) => [price, valueAt(price)] as const);
  const values = points.map(([, value]) => value);
  return { points, strikes, low: Math.min(0, ...values), high: Math.max(0, ...values) };
}

/** Places the plot's points between the edges of a drawing. */
export function plotScales({ points, low, high }: PayoffPlot, x: [number, number], y: [number, number]) {
  const [from, to] = [points[0]![0], points.at(-1)![0]];
  const place = (value: number, start: number, range: number, [a, b]: [number, number]) =>
    a + ((value - start) / (range || 1)) * (b - a);
  return {
    xOf: (price: number) => place(price, from, to - from, x),
    yOf: (value: number) => place(value, low, high - low, y),
  };
}
