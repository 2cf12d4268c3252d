import { FlatBoundary, SteppedBoundary } from './exercise-boundary';
import { priceFlatBoundaryCall } from './flat-boundary-call';
import { OptionType } from './option-types';

/** Share of the life that the first flat step of the exercise boundary covers. */
const FIRST_STEP = (Math.sqrt(5) - 1) / 2;
/** Stands in for a rate or a yield of exactly 0, for which the boundary's formula divides by 0. */
const ALMOST_ZERO = 1e-8;

/**
 * The closed-form approximation of Bjerksund and Stensland: the option is exercised when the underlying reaches
 * a flat boundary (1993) or a boundary of two flat steps (2002).
 */
export class AmericanOptionPricingModel {
  readonly modelYear: number;

  /** 0 selects the variant of 1993, any other value that of 2002. */
  constructor(modelYear: number) {
    this.modelYear = modelYear;
  }

  getPrice(type: OptionType, S: number, K: number, T: number, r: number, sigma: number, q: number): number {
    const rate = r === 0 ? ALMOST_ZERO : r;
    const b = rate - (q === 0 ? ALMOST_ZERO : q);
    const isCall = type === OptionType.Call;
    // A put is the call on the strike, at the price of the underlying.
    const value = isCall
      ? this.#callPrice(S, K, T, rate, b, sigma)
      : this.#callPrice(K, S, T, rate - b, -b, sigma);
    // At volatilities of a few percent the formula's large powers drown a deep option's value.
    return Math.max(value, isCall ? S - K : K - S, 0);
  }

  #callPrice(S: number, K: number, T: number, r: number, b: number, sigma: number): number {
    if (sigma <= 0.005) return Math.max(0, S - K);
    const variance = sigma * sigma;
    const carry = b / variance;
    const beta = 0.5 - carry + Math.sqrt((carry - 0.5) ** 2 + (2 * r) / variance);
    const upper = (beta / (beta - 1)) * K;
    const lower = Math.max(K, (r / (r - b)) * K);
    const isFlat = this.modelYear === 0;
    const pull = isFlat ? lower / (upper - lower) : (K * K) / ((upper - lower) * lower);
    const trigger = (life: number) =>
      lower + (upper - lower) * (1 - Math.exp(-(b * life + 2 * sigma * Math.sqrt(life)) * pull));

    const I2 = trigger(T);
    if (S >= I2) return S - K;
    if (isFlat) return priceFlatBoundaryCall(S, K, I2, T, r, b, sigma, beta);
    const first = new FlatBoundary(S, I2, FIRST_STEP * T, r, b, sigma);
    const touched = (I2 - K) * (Math.exp(beta * Math.log(S / I2)) - first.power(beta, I2, I2));

    const I1 = trigger(T - FIRST_STEP * T);
    const second = new SteppedBoundary(S, I2, I1, FIRST_STEP, T, r, b, sigma);
    return (
      touched +
      first.payoff(I2, K) -
      first.payoff(I1, K) +
      (I1 - K) * (first.power(beta, I1, I1) - second.power(beta, I1, I1)) +
      second.payoff(I1, K) -
      second.payoff(K, K)
    );
  }
}
