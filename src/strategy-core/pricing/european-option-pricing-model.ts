import { cndFromExp, DENSITY_AT_ZERO } from '../math/strategy-math';
import { OptionType } from './option-types';

type ModelArguments = [
  type: OptionType,
  S: number,
  K: number,
  T: number,
  r: number,
  sigma: number,
  q: number,
];

/** The price from what several prices of one option can share: discounted spot and strike, d1 and e^(−d1²/2). */
export function priceFromD1(
  isCall: boolean,
  Se: number,
  Ke: number,
  deviation: number,
  d1: number,
  exp1: number,
): number {
  // The densities at d1 and d2 stand in the ratio of the discounted prices.
  const above1 = cndFromExp(d1, exp1);
  const above2 = cndFromExp(d1 - deviation, exp1 * (Se / Ke));
  return priceFromChances(isCall, Se, Ke, above1, above2);
}

/** The price from the normal distribution at d1 and d2. */
export function priceFromChances(
  isCall: boolean,
  Se: number,
  Ke: number,
  above1: number,
  above2: number,
): number {
  return isCall ? Se * above1 - Ke * above2 : Ke * (1 - above2) - Se * (1 - above1);
}

export interface Sensitivities {
  delta: number;
  gamma: number;
  vega: number;
}

/** Black–Scholes–Merton with a continuous dividend yield; with q = r it is Black's model for futures. */
export class EuropeanOptionPricingModel {
  getPrice(type: OptionType, S: number, K: number, T: number, r: number, sigma: number, q: number): number {
    const isCall = type === OptionType.Call;
    if (T <= 0) return Math.max(isCall ? S - K : K - S, 0);
    const discount = Math.exp(-r * T);
    const Se = S * (q === r ? discount : q === 0 ? 1 : Math.exp(-q * T));
    const Ke = K * discount;
    if (sigma === 0 || S === 0 || K === 0) return Math.max(isCall ? Se - Ke : Ke - Se, 0);
    const deviation = sigma * Math.sqrt(T);
    const d1 = (Math.log(S / K) + (r - q + (sigma * sigma) / 2) * T) / deviation;
    return priceFromD1(isCall, Se, Ke, deviation, d1, Math.exp((-d1 * d1) / 2));
  }

  static d1(S: number, K: number, r: number, sigma: number, T: number, q: number): number {
    if (sigma === 0) return Number.POSITIVE_INFINITY;
    return (Math.log(S / K) + (r - q + (sigma * sigma) / 2) * T) / (sigma * Math.sqrt(T));
  }

  static d2(d1: number, sigma: number, T: number): number {
    return d1 - sigma * Math.sqrt(T);
  }

  static delta(...args: ModelArguments): number {
    return EuropeanOptionPricingModel.sensitivities(...args).delta;
  }

  static gamma(...args: ModelArguments): number {
    return EuropeanOptionPricingModel.sensitivities(...args).gamma;
  }

  /** Per volatility point. */
  static vega(...args: ModelArguments): number {
    return EuropeanOptionPricingModel.sensitivities(...args).vega;
  }

  /** All three share their costly parts. */
  static sensitivities(...[type, S, K, T, r, sigma, q]: ModelArguments): Sensitivities {
    const d1 = EuropeanOptionPricingModel.d1(S, K, r, sigma, T, q);
    const exp = Math.exp((-d1 * d1) / 2);
    const above = cndFromExp(d1, exp);
    const carry = Math.exp(-q * T);
    const density = carry * exp * DENSITY_AT_ZERO;
    const root = Math.sqrt(T);
    const hasTime = S !== 0 && T !== 0;
    return {
      delta: carry * (type === OptionType.Call ? above : above - 1),
      gamma: hasTime && sigma !== 0 ? density / (S * sigma * root) : 0,
      vega: hasTime ? S * density * root * 0.01 : 0,
    };
  }
}
