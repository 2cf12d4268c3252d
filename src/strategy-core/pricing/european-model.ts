import { cnd, stdpdf } from '../math/strategy-math';
import { OptionType } from './option-types';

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
    const d2 = d1 - deviation;
    return isCall ? Se * cnd(d1) - Ke * cnd(d2) : Ke * cnd(-d2) - Se * cnd(-d1);
  }

  static d1(S: number, K: number, r: number, sigma: number, T: number, q: number): number {
    if (sigma === 0) return Number.POSITIVE_INFINITY;
    return (Math.log(S / K) + (r - q + (sigma * sigma) / 2) * T) / (sigma * Math.sqrt(T));
  }

  static d2(d1: number, sigma: number, T: number): number {
    return d1 - sigma * Math.sqrt(T);
  }

  static delta(
    type: OptionType,
    S: number,
    K: number,
    T: number,
    r: number,
    sigma: number,
    q: number,
  ): number {
    const above = cnd(EuropeanOptionPricingModel.d1(S, K, r, sigma, T, q));
    return Math.exp(-q * T) * (type === OptionType.Call ? above : above - 1);
  }

  static gamma(_: OptionType, S: number, K: number, T: number, r: number, sigma: number, q: number): number {
    if (S === 0 || sigma === 0 || T === 0) return 0;
    const density = stdpdf(EuropeanOptionPricingModel.d1(S, K, r, sigma, T, q));
    return (Math.exp(-q * T) * density) / (S * sigma * Math.sqrt(T));
  }

  /** Per volatility point. */
  static vega(_: OptionType, S: number, K: number, T: number, r: number, sigma: number, q: number): number {
    if (S === 0 || T === 0) return 0;
    const density = stdpdf(EuropeanOptionPricingModel.d1(S, K, r, sigma, T, q));
    return Math.exp(-q * T) * S * density * Math.sqrt(T) * 0.01;
  }
}
