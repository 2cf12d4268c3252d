import { StrategyMath } from './pricing';

/** The volatilities of one month's options at one moment, as fractions a year. */
export interface Smile {
  /** Where the strike equals the price. */
  atm: number;
  /** What a quarter-delta put costs more than a call, as a share of `atm`. */
  skew: number;
  /** What far strikes cost more, as a share of `atm`. */
  wings: number;
}

/** Distance, in standard deviations, of a quarter delta. */
const QUARTER_DELTA = 0.6745;
/** Beyond this distance the wings run out straight. */
const BEND = 3.5;
const [LOWEST, HIGHEST] = [0.03, 1.5];

/** `distance`: logarithm of strike over price, in standard deviations until expiry. */
function volatilityAtDistance({ atm, skew, wings }: Smile, distance: number): number {
  const d = distance / Math.sqrt(1 + (distance / BEND) ** 2);
  const volatility = atm * (1 - (skew / (2 * QUARTER_DELTA)) * d + wings * d * d);
  return Math.min(HIGHEST, Math.max(LOWEST, volatility));
}

export function volatilityAt(smile: Smile, price: number, strike: number, years: number): number {
  return volatilityAtDistance(smile, Math.log(strike / price) / (smile.atm * Math.sqrt(years)));
}

/** The strike of a call of that delta (0 to 1), and its volatility. */
export function pointAtDelta(
  smile: Smile,
  price: number,
  delta: number,
  years: number,
): { strike: number; volatility: number } {
  const root = Math.sqrt(years);
  const quantile = normalQuantile(delta);
  let volatility = smile.atm;
  let distance = 0;
  for (let i = 0; i < 6; i++) {
    // d1 of the strike looked for equals the quantile of its delta.
    const log = (volatility * volatility * years) / 2 - quantile * volatility * root;
    distance = log / (smile.atm * root);
    volatility = volatilityAtDistance(smile, distance);
  }
  return { strike: price * Math.exp(distance * smile.atm * root), volatility };
}

/** Volatility of the quarter-delta put less that of the quarter-delta call. */
export function skewOf(smile: Smile, years: number): number {
  return pointAtDelta(smile, 1, 0.75, years).volatility - pointAtDelta(smile, 1, 0.25, years).volatility;
}

const quantiles = new Map<number, number>();

function normalQuantile(probability: number): number {
  const known = quantiles.get(probability);
  if (known !== undefined) return known;
  let [low, high] = [-6, 6];
  for (let i = 0; i < 40; i++) {
    const middle = (low + high) / 2;
    if (StrategyMath.cnd(middle) < probability) low = middle;
    else high = middle;
  }
  quantiles.set(probability, low);
  return low;
}
