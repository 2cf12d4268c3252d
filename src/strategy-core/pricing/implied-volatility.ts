import { bisect } from '../math/bisection-solver';

/** The normal distribution's polynomial is off by up to 7.5e-8, on spot and strike alike. */
export const MODEL_NOISE = 1e-6;

/** The search runs over volatilities in percent. */
const MAX_VOLATILITY = 2000;
const TOLERANCE = 0.01;
const MAX_HALVINGS = 30;
const CELLS = 2 ** Math.ceil(Math.log2(MAX_VOLATILITY / TOLERANCE / 2));
/** Width of the interval that the halving ends in. */
const CELL = MAX_VOLATILITY / CELLS;
const MAX_STEPS = 8;

/** The same as a fraction: no two volatilities found are closer. */
export const SEARCH_STEP = CELL / 100;

/**
 * Where the search would end for an option of that volatility, a fraction. The uncertainty is a part of a search step;
 * none where it leaves open on which side of a step's edge the volatility lies.
 */
export function endOfSearch(volatility: number, uncertainty: number): number | undefined {
  const position = volatility / SEARCH_STEP;
  const cell = Math.floor(position);
  const inside = position - cell;
  const isSure = inside > uncertainty && inside < 1 - uncertainty && cell < CELLS;
  return isSure ? ((cell + 0.5) * CELL) / 100 : undefined;
}

interface Search {
  /** Model price at a volatility in percent, less the price searched for. */
  error: (volatility: number) => number;
  /** How fast the model price grows with it; an estimate will do. */
  slope: (volatility: number) => number;
  start: number;
  /** An error above this is no rounding: beyond it the sign holds for every higher or lower volatility. */
  noise: number;
}

/**
 * The volatility, in percent, that halving the whole range ends on; NaN when even none is too much. A few steps of
 * Newton's method find where the sign changes, so that the halving asks the model only close to it.
 */
export function solveVolatility({ error, slope, start, noise }: Search): number {
  const withoutVolatility = error(0);
  if (!(withoutVolatility <= 0)) return Number.NaN;
  if (withoutVolatility === 0) return bisect(error, 0, MAX_VOLATILITY, TOLERANCE, MAX_HALVINGS);

  let low = 0;
  let high = MAX_VOLATILITY;
  const probe = (volatility: number) => {
    const value = error(volatility);
    if (value < -noise) low = Math.max(low, volatility);
    if (value > noise) high = Math.min(high, volatility);
    return value;
  };
  let root = start;
  for (let i = 0, step = Number.POSITIVE_INFINITY; i < MAX_STEPS && Math.abs(step) > CELL; i++) {
    step = -probe(root) / slope(root);
    root += step;
    if (!(root > low && root < high)) root = (low + high) / 2;
  }
  const edge = Math.floor(root / CELL) * CELL;
  probe(edge);
  probe(edge + CELL);

  const sign = (volatility: number) => {
    if (volatility <= low) return -1;
    return volatility >= high ? 1 : error(volatility);
  };
  return bisect(sign, 0, MAX_VOLATILITY, TOLERANCE, MAX_HALVINGS);
}
