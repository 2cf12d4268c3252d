import { bisect } from '../math/bisection-solver';
import { cnd } from '../math/strategy-math';
import { AmericanOptionPricingModel } from './american-model';
import { EuropeanOptionPricingModel } from './european-model';
import { ExerciseStyle, InstrumentType, OptionType } from './option-types';

const DAYS_PER_YEAR = 365;
/** Bounds of the search for an implied volatility, in percent. */
const MAX_VOLATILITY = 2000;

// The one-step boundary: at the low rates and zero carry of futures options it lies closer to a lattice than
// the two-step one, for a fraction of its cost.
const americanModel = new AmericanOptionPricingModel(0);
const europeanModel = new EuropeanOptionPricingModel();

type PricingModel = AmericanOptionPricingModel | EuropeanOptionPricingModel;

function getModel(style: ExerciseStyle): PricingModel {
  return style === ExerciseStyle.American ? americanModel : europeanModel;
}

function getIntrinsicValue(type: OptionType, spot: number, strike: number): number {
  return Math.max(type === OptionType.Call ? spot - strike : strike - spot, 0);
}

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
  const price = getModel(style).getPrice(type, spot, strike, dte / DAYS_PER_YEAR, rate, volatility, dividend);
  return Number.isNaN(price) ? 0 : price;
}

/** As a fraction; 0 for an expired option, NaN for a price below what the option is worth without volatility. */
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
  if (style === ExerciseStyle.American && price < getIntrinsicValue(type, spot, strike)) return Number.NaN;
  const model = getModel(style);
  const error = (percent: number) =>
    model.getPrice(type, spot, strike, years, rate, percent / 100, dividend) - price;
  if (error(0) > 0) return Number.NaN;
  return bisect(error, 0, MAX_VOLATILITY, 0.01, 30) / 100;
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
