import { cnd } from '../math/strategy-math';
import { AmericanOptionPricingModel } from './american-option-pricing-model';
import { findAmericanVolatility } from './american-volatility';
import { EuropeanOptionPricingModel } from './european-option-pricing-model';
import { findEuropeanVolatility } from './european-volatility';
import { MODEL_NOISE, solveVolatility } from './implied-volatility';
import { ExerciseStyle, InstrumentType, OptionType } from './option-types';

/** The year of option prices. */
export const DAYS_PER_YEAR = 365;
// The one-step boundary: at the low rates and zero carry of futures options it lies closer to a lattice than
// the two-step one, for a fraction of its cost.
const americanModel = new AmericanOptionPricingModel(0);
const europeanModel = new EuropeanOptionPricingModel();

type PricingModel = AmericanOptionPricingModel | EuropeanOptionPricingModel;

function getModel(style: ExerciseStyle): PricingModel {
  return style === ExerciseStyle.American ? americanModel : europeanModel;
}

/** Each model is called by its own name: that is what lets the engine inline it. */
function getPrice(
  style: ExerciseStyle,
  type: OptionType,
  spot: number,
  strike: number,
  years: number,
  rate: number,
  volatility: number,
  dividend: number,
): number {
  return style === ExerciseStyle.American
    ? americanModel.getPrice(type, spot, strike, years, rate, volatility, dividend)
    : europeanModel.getPrice(type, spot, strike, years, rate, volatility, dividend);
}

function getIntrinsicValue(type: OptionType, spot: number, strike: number): number {
  return Math.max(type === OptionType.Call ? spot - strike : strike - spot, 0);
}

/** 0 where the model fails, but not a number where price, volatility or time are unknown. */
function getTheoreticalOptionPrice(
  spot: number,
  strike: number,
  type: OptionType,
  style: ExerciseStyle,
  dte: number,
  volatility: number,
  rate: number,
  dividend: number,
): number {
  if (dte <= 0 || (spot === 0 && style === ExerciseStyle.American))
    return getIntrinsicValue(type, spot, strike);
  const price = getPrice(style, type, spot, strike, dte / DAYS_PER_YEAR, rate, volatility, dividend);
  return Number.isNaN(price) && !Number.isNaN(spot + volatility + dte) ? 0 : price;
}

/**
 * As a fraction; 0 for an expired option, NaN for a price below what the option is worth without volatility and for an
 * underlying without a price.
 */
function getIv(
  type: OptionType,
  style: ExerciseStyle,
  price: number,
  spot: number,
  strike: number,
  years: number,
  rate: number,
  dividend: number,
): number {
  if (years <= 0) return 0;
  if (!(spot > 0)) return Number.NaN;
  if (style === ExerciseStyle.American && price < getIntrinsicValue(type, spot, strike)) return Number.NaN;
  const found =
    style === ExerciseStyle.American
      ? findAmericanVolatility(americanModel, type, price, spot, strike, years, rate, dividend)
      : findEuropeanVolatility(type, price, spot, strike, years, rate, dividend);
  if (found !== undefined) return found;
  const percent = solveVolatility({
    error: (volatility) =>
      getPrice(style, type, spot, strike, years, rate, volatility / 100, dividend) - price,
    slope: (volatility) =>
      EuropeanOptionPricingModel.vega(type, spot, strike, years, rate, volatility / 100, dividend),
    start: guessVolatility(spot, strike, years, rate - dividend),
    noise: MODEL_NOISE * (spot + strike),
  });
  return percent / 100;
}

/** In percent: where the price grows fastest with the volatility, Newton's method is safe to begin. */
function guessVolatility(spot: number, strike: number, years: number, carry: number): number {
  const distance = Math.abs(Math.log(spot / strike) + carry * years);
  return Math.min(Math.max(100 * Math.sqrt((2 * distance) / years), 20), 1000);
}

/** The chance that the underlying ends above or below the target, lognormal without drift. */
function chanceOfTarget(
  spot: number,
  target: number,
  dte: number,
  iv: number,
): { above: number; below: number } {
  if (target < 0) return { above: 1, below: 0 };
  const deviation = iv * Math.sqrt(Math.max(dte, 0) / DAYS_PER_YEAR);
  // Nothing can move any more; a price that stands on the target is as much above as below it.
  if (deviation === 0) {
    const below = spot > target ? 0 : spot < target ? 1 : 0.5;
    return { above: 1 - below, below };
  }
  const below = cnd(Math.log(target / spot) / deviation);
  return { above: 1 - below, below };
}

/** The smaller gap beside the inner strike nearest to the price. */
function getStrikeInterval(price: number, strikes: readonly number[]): number {
  let interval = 1;
  let nearest = Number.POSITIVE_INFINITY;
  for (let i = 1; i < strikes.length - 1; i++) {
    const [previous, strike, next] = [strikes[i - 1]!, strikes[i]!, strikes[i + 1]!];
    if (strike < previous) throw new Error('Strikes must be sorted');
    const distance = Math.abs(strike - price);
    if (distance < nearest) {
      nearest = distance;
      interval = Math.min(strike - previous, next - strike);
    }
  }
  return interval;
}

/** A future costs nothing to carry: a yield equal to the rate says so. */
function getDividend(underlying: { profile: { type: InstrumentType } }, rate: number): number {
  return underlying.profile.type === InstrumentType.Future ? rate : 0;
}

export const OptionPricingCalculator = {
  americanModel,
  europeanModel,
  getModel,
  chanceOfTarget,
  getTheoreticalOptionPrice,
  getIv,
  getStrikeInterval,
  getDividend,
  getIntrinsicValue,
} as const;
