import { cndFromExp, DENSITY_AT_ZERO } from '../math/strategy-math';
import { endOfSearch, MODEL_NOISE } from './implied-volatility';
import { OptionType } from './option-types';

const ROOT_OF_2_PI = 1 / DENSITY_AT_ZERO;
const LEAST_DEVIATION = 1e-4;
const MAX_STEPS = 12;

/** The volatility of a European price; none where it takes the long search to tell. */
export function findEuropeanVolatility(
  type: OptionType,
  price: number,
  S: number,
  K: number,
  T: number,
  r: number,
  q: number,
): number | undefined {
  const deviation = findEuropeanDeviation(type, price, S, K, T, r, q, 3e-3);
  return deviation && endOfSearch(deviation.value / Math.sqrt(T), 1e-5);
}

export interface Deviation {
  /** σ√T */
  value: number;
  /** How fast the price grows with it, close to the value. */
  slope: number;
}

/**
 * The deviation at which the European model gives a price, once a step changes it by less than the precision; none
 * where the price holds no time value to speak of. The search runs on the option out of the money, whose price is all time
 * value: from the closed guess of Corrado and Miller by steps of the fourth order.
 */
export function findEuropeanDeviation(
  type: OptionType,
  price: number,
  S: number,
  K: number,
  T: number,
  r: number,
  q: number,
  precision: number,
): Deviation | undefined {
  const discount = Math.exp(-r * T);
  const Se = S * (q === r ? discount : q === 0 ? 1 : Math.exp(-q * T));
  const Ke = K * discount;
  const intrinsic = type === OptionType.Call ? Se - Ke : Ke - Se;
  const timeValue = price - Math.max(intrinsic, 0);
  if (!(timeValue > MODEL_NOISE * (S + K))) return undefined;
  const distance = Math.abs(Math.log(S / K) + (r - q) * T);
  const near = Math.min(Se, Ke);
  const far = Math.max(Se, Ke);

  let deviation = guessDeviation(timeValue, near, far, distance);
  for (let i = 0; i < MAX_STEPS; i++) {
    const ratio = distance / deviation;
    const d1 = deviation / 2 - ratio;
    const exp = Math.exp((-d1 * d1) / 2);
    const value = near * cndFromExp(d1, exp) - far * cndFromExp(d1 - deviation, exp * (near / far));
    const slope = near * exp * DENSITY_AT_ZERO;
    // Second and third derivative of the price, both by the first.
    const second = (ratio * ratio) / deviation - deviation / 4;
    const third = second * second - (3 * ratio * ratio) / (deviation * deviation) - 0.25;
    const newton = (timeValue - value) / slope;
    const step = (newton * (1 + 0.5 * second * newton)) / (1 + newton * (second + (third * newton) / 6));
    // A guess far off must not throw the search out of its range.
    const change = step > -0.6 * deviation ? Math.min(step, 2 * deviation) : -0.6 * deviation;
    deviation += change;
    if (Math.abs(change) < precision * deviation) return { value: deviation, slope };
  }
  return undefined;
}

function guessDeviation(timeValue: number, near: number, far: number, distance: number): number {
  const half = timeValue + (far - near) / 2;
  const square = half * half - (far - near) ** 2 / Math.PI;
  // Without a solution, where the price grows fastest.
  const guess =
    square > 0 ? (ROOT_OF_2_PI / (near + far)) * (half + Math.sqrt(square)) : Math.sqrt(2 * distance);
  return Math.max(guess, LEAST_DEVIATION);
}
