import { EuropeanOptionPricingModel } from './european-model';
import { DAYS_PER_YEAR, OptionPricingCalculator } from './option-pricing-calculator';
import { type ExerciseStyle, OptionType } from './option-types';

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

export const emptyGreeks = (): OptionGreeks => ({ delta: 0, gamma: 0, theta: 0, vega: 0, rho: 0 });

/** How far the rate is moved to either side for rho, and that same move in percentage points. */
const RATE_SHIFT = 0.001;
const RATE_SHIFT_PERCENT = 0.1;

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

/** All greeks at once, given the option's price under the same arguments. */
export function getOptionGreeks(
  type: OptionType,
  style: ExerciseStyle,
  spot: number,
  strike: number,
  dte: number,
  volatility: number,
  rate: number,
  dividend: number,
  price: number,
): OptionGreeks {
  if (dte <= 0) return { ...emptyGreeks(), delta: getExpiryDelta(type, spot, strike) };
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
    delta,
    gamma,
    theta: getTheta(type, style, spot, strike, dte, volatility, rate, dividend, price),
    vega,
    rho: getRho(type, style, spot, strike, dte, volatility, rate, dividend),
  };
}
