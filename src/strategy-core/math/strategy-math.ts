/** 1 / √(2π) */
export const DENSITY_AT_ZERO = 1 / Math.sqrt(2 * Math.PI);
const SETTLED = 0.0001;

/** Five-point Gauss–Legendre rule on [0, 1], the weights divided by 2π. */
const NODES = [0.046910077030668, 0.2307653449471585, 0.5, 0.7692346550528415, 0.953089922969332] as const;
const WEIGHTS = [
  0.1184634425280945,
  0.2393143352496832,
  64 / 225,
  0.2393143352496832,
  0.1184634425280945,
].map((weight) => weight / (2 * Math.PI));

/** Standard normal density. */
export function stdpdf(x: number): number {
  return Math.exp((-x * x) / 2) / 2.5066282746310002;
}

/** Cumulative standard normal, Abramowitz and Stegun 26.2.17 (error below 7.5e-8). */
export function cnd(x: number): number {
  return cndFromExp(x, Math.exp((-x * x) / 2));
}

/** The same for callers that know e^(−x²/2) already: exponentials are most of an option price's cost. */
export function cndFromExp(x: number, exp: number): number {
  const t = 1 / (1 + 0.2316419 * (x < 0 ? -x : x));
  const tail =
    exp *
    DENSITY_AT_ZERO *
    t *
    (0.31938153 + t * (-0.356563782 + t * (1.781477937 + t * (-1.821255978 + 1.330274429 * t))));
  const above = 1 - tail;
  // Taken from the rounded value, so that a far tail is exactly 0: the American model relies on it.
  return x < 0 ? 1 - above : above;
}

/** e^x, quicker where x is small. */
export function expOfSmall(x: number): number {
  if (!(x > -0.015 && x < 0.015)) return Math.exp(x);
  return 1 + x * (1 + x * (1 / 2 + x * (1 / 6 + x * (1 / 24 + x * (1 / 120 + x / 720)))));
}

/** Bivariate cumulative standard normal: the density integrated over the correlation from 0 to rho. */
export function cbnd(x: number, y: number, rho: number): number {
  const xy = x * y;
  const squares = x * x + y * y;
  let sum = 0;
  for (let i = 0; i < 5; i++) {
    const s = NODES[i]! * rho;
    const rest = 1 - s * s;
    sum += (WEIGHTS[i]! * Math.exp((2 * xy * s - squares) / (2 * rest))) / Math.sqrt(rest);
  }
  return cnd(x) * cnd(y) + rho * sum;
}

/** Greatest common divisor; a single value comes back as it is, sign included. */
export function gcd(values: readonly number[]): number {
  return values.reduce((a, b) => {
    let divisor = Math.abs(a);
    let rest = Math.abs(b);
    while (rest) [divisor, rest] = [rest, divisor % rest];
    return divisor;
  });
}

/** Costs that cancel out rarely add up to 0 exactly; no price and no amount is as small as what is left. */
const isNothing = (amount: number) => Math.abs(amount) < 1e-6;

/** Change in percent of the absolute starting value; 0 when it starts from 0. */
export function percentDifference(from: number, to: number): number {
  return isNothing(from) ? 0 : (100 * (to - from)) / Math.abs(from);
}

export function percentOf(part: number, whole: number): number {
  return isNothing(whole) ? 0 : (100 * part) / Math.abs(whole);
}

/** f at the bound, or ±∞ when f keeps running away on the last steps towards it. */
export function getApproaching(f: (x: number) => number, bound: number, direction: 1 | -1): number {
  const x = Number.isFinite(bound) ? bound : Math.sign(bound) * Number.MAX_SAFE_INTEGER;
  const step = Math.max(1, Math.abs(x) / 100);
  let last = 0;
  let lastChange = 0;
  for (let i = 0; i < 10; i++) {
    const value = f(x - ((10 - i) / 10) * step * direction);
    if (i >= 1) {
      const change = Math.abs(value - last);
      if (change <= SETTLED || (i >= 2 && change + SETTLED < lastChange)) return f(x);
      lastChange = change;
    }
    last = value;
  }
  return Math.sign(f(x) - last) * Number.POSITIVE_INFINITY;
}

export const StrategyMath = { stdpdf, cnd, cbnd, gcd, percentDifference, percentOf, getApproaching } as const;
