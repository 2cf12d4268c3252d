import { cndFromExp, DENSITY_AT_ZERO, expOfSmall } from '../math/strategy-math';
import { EuropeanOptionPricingModel, priceFromChances, priceFromD1 } from './european-option-pricing-model';
import { DAYS_PER_YEAR, OptionPricingCalculator } from './option-pricing-calculator';
import { ExerciseStyle, OptionType } from './option-types';

/**
 * Sensitivities of one option per unit of the underlying: vega per volatility point, theta per calendar day,
 * rho per percentage point of the rate.
 */
export interface OptionGreeks {
  delta: number;
  gamma: number;
  theta: number;
  vega: number;
  rho: number;
}

export interface PricedGreeks extends OptionGreeks {
  price: number;
}

export const emptyGreeks = (): OptionGreeks => ({ delta: 0, gamma: 0, theta: 0, vega: 0, rho: 0 });

/** Of an option whose volatility nobody knows. */
const unknownGreeks = (): PricedGreeks => ({
  price: Number.NaN,
  delta: Number.NaN,
  gamma: Number.NaN,
  theta: Number.NaN,
  vega: Number.NaN,
  rho: Number.NaN,
});

/** How far the rate is moved to either side for rho, and that same move in percentage points. */
const RATE_SHIFT = 0.001;
const RATE_SHIFT_PERCENT = 0.1;

/** Below this a volatility is as good as none, and the ratios that the quick way takes overflow. */
const LOWEST_ORDINARY = 0.005;

/** What is left of delta when the option expires. */
export function getExpiryDelta(type: OptionType, spot: number, strike: number): number {
  return (spot >= strike ? 1 : 0) - (type === OptionType.Put ? 1 : 0);
}

/** Change of the price over the next day, or over what is left of it. */
export function getTheta(
  type: OptionType,
  style: ExerciseStyle,
  spot: number,
  strike: number,
  dte: number,
  volatility: number,
  rate: number,
  dividend: number,
  price: number,
): number {
  const later = Math.max(dte - 1, 0);
  const next = OptionPricingCalculator.getTheoreticalOptionPrice(
    spot,
    strike,
    type,
    style,
    later,
    volatility,
    rate,
    dividend,
  );
  return (next - price) / (dte - later);
}

export function getRho(
  type: OptionType,
  style: ExerciseStyle,
  spot: number,
  strike: number,
  dte: number,
  volatility: number,
  rate: number,
  dividend: number,
): number {
  const priceAt = (shifted: number) =>
    OptionPricingCalculator.getTheoreticalOptionPrice(
      spot,
      strike,
      type,
      style,
      dte,
      volatility,
      shifted,
      dividend,
    );
  return (priceAt(rate + RATE_SHIFT) - priceAt(rate - RATE_SHIFT)) / 2 / RATE_SHIFT_PERCENT;
}

/** The price and all greeks at once. */
export function getOptionGreeks(
  type: OptionType,
  style: ExerciseStyle,
  spot: number,
  strike: number,
  dte: number,
  volatility: number,
  rate: number,
  dividend: number,
): PricedGreeks {
  if (dte > 0 && Number.isNaN(volatility)) return unknownGreeks();
  const isOrdinary = dte > 0 && volatility > LOWEST_ORDINARY && spot > 0 && strike > 0;
  if (isOrdinary && style === ExerciseStyle.European) {
    return getEuropeanGreeks(type, spot, strike, dte, volatility, rate, dividend);
  }
  const price = OptionPricingCalculator.getTheoreticalOptionPrice(
    spot,
    strike,
    type,
    style,
    dte,
    volatility,
    rate,
    dividend,
  );
  if (dte <= 0) return { ...emptyGreeks(), price, delta: getExpiryDelta(type, spot, strike) };
  const { delta, gamma, vega } = EuropeanOptionPricingModel.sensitivities(
    type,
    spot,
    strike,
    dte / DAYS_PER_YEAR,
    rate,
    volatility,
    dividend,
  );
  return {
    price,
    delta,
    gamma,
    theta: getTheta(type, style, spot, strike, dte, volatility, rate, dividend, price),
    vega,
    rho: getRho(type, style, spot, strike, dte, volatility, rate, dividend),
  };
}

/** The same for a European option: price, theta and rho share their logarithm and most exponentials. */
function getEuropeanGreeks(
  type: OptionType,
  S: number,
  K: number,
  dte: number,
  sigma: number,
  r: number,
  q: number,
): PricedGreeks {
  const isCall = type === OptionType.Call;
  const T = dte / DAYS_PER_YEAR;
  const root = Math.sqrt(T);
  const deviation = sigma * root;
  const distance = Math.log(S / K);
  const drift = r - q + (sigma * sigma) / 2;
  const discount = Math.exp(-r * T);
  const carry = q === r ? discount : q === 0 ? 1 : Math.exp(-q * T);
  const Se = S * carry;
  const Ke = K * discount;
  const d1 = (distance + drift * T) / deviation;
  const exp = Math.exp((-d1 * d1) / 2);
  const above = cndFromExp(d1, exp);
  const price = priceFromChances(isCall, Se, Ke, above, cndFromExp(d1 - deviation, exp * (Se / Ke)));
  const density = carry * exp * DENSITY_AT_ZERO;

  const later = dte > 1 ? dte - 1 : 0;
  let next = Math.max(isCall ? S - K : K - S, 0);
  if (later > 0) {
    const life = later / DAYS_PER_YEAR;
    const dayOfRate = expOfSmall(r * (T - life));
    const dayOfCarry = q === r ? dayOfRate : expOfSmall(q * (T - life));
    const shorter = sigma * Math.sqrt(life);
    const at = (distance + drift * life) / shorter;
    const expThen = Math.exp((-at * at) / 2);
    next = priceFromD1(isCall, Se * dayOfCarry, Ke * dayOfRate, shorter, at, expThen);
  }

  // A higher rate lowers the discounted strike and raises d1; the density follows from the one at d1.
  const growth = expOfSmall(RATE_SHIFT * T);
  const shift = (RATE_SHIFT * T) / deviation;
  const expAbove = exp * expOfSmall(-shift * (d1 + shift / 2));
  const expBelow = exp * expOfSmall(shift * (d1 - shift / 2));
  const higher = priceFromD1(isCall, Se, Ke / growth, deviation, d1 + shift, expAbove);
  const lower = priceFromD1(isCall, Se, Ke * growth, deviation, d1 - shift, expBelow);

  return {
    price,
    delta: carry * (isCall ? above : above - 1),
    gamma: density / (S * deviation),
    theta: (next - price) / (dte - later),
    vega: S * density * root * 0.01,
    rho: (higher - lower) / 2 / RATE_SHIFT_PERCENT,
  };
}
