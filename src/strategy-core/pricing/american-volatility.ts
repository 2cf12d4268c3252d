import type { AmericanOptionPricingModel } from './american-option-pricing-model';
import { findEuropeanDeviation } from './european-volatility';
import { endOfSearch, SEARCH_STEP } from './implied-volatility';
import { OptionType } from './option-types';

/** The model exercises at once below the one, and is good for nothing above the other. */
const LOWEST = 0.0051;
const HIGHEST = 19;
const MAX_SECANTS = 6;

/**
 * The volatility of an American price: the European one is close, and secants lead from there. None where the price
 * is no more than exercising yields: there the model's price is flat.
 */
export function findAmericanVolatility(
  model: AmericanOptionPricingModel,
  type: OptionType,
  price: number,
  S: number,
  K: number,
  T: number,
  r: number,
  q: number,
): number | undefined {
  if (!(price > (type === OptionType.Call ? S - K : K - S))) return undefined;
  const european = findEuropeanDeviation(type, price, S, K, T, r, q, 0.02);
  if (!european) return undefined;
  const root = Math.sqrt(T);
  let previous = european.value / root;
  let previousError = model.getPrice(type, S, K, T, r, previous, q) - price;
  let volatility = previous - previousError / (european.slope * root);
  for (let i = 0; i < MAX_SECANTS && volatility > LOWEST && volatility < HIGHEST; i++) {
    const error = model.getPrice(type, S, K, T, r, volatility, q) - price;
    const gap = volatility - previous;
    const step = error === 0 ? 0 : (-error * gap) / (error - previousError);
    if (!Number.isFinite(step)) return undefined;
    previous = volatility;
    previousError = error;
    volatility += step;
    // What a secant leaves is of the order of its last two steps multiplied.
    const rest = (4 * Math.abs(step) * (Math.abs(gap) + Math.abs(step))) / volatility;
    const found = endOfSearch(volatility, rest / SEARCH_STEP + 1e-4);
    if (found !== undefined) return found;
  }
  return undefined;
}
