const YEAR_SECONDS = 365 * 86_400;
/** 800 % */
export const LARGEST_VOLATILITY = 8;

/** The standard normal distribution: a series for small arguments, a continued fraction for large ones. */
export function normal(x: number): number {
  const z = Math.abs(x);
  const density = Math.exp((-z * z) / 2) / Math.sqrt(2 * Math.PI);
  let tail: number;
  if (z < 5) {
    let term = z;
    let sum = z;
    for (let n = 3; n < 500 && Math.abs(term) >= Math.abs(sum) * 1e-16 && term !== 0; n += 2) {
      term *= (z * z) / n;
      sum += term;
    }
    tail = 0.5 - sum * density;
  } else {
    let fraction = 0;
    for (let n = 100; n >= 1; n--) fraction = n / (z + fraction);
    tail = density / (z + fraction);
  }
  return x <= 0 ? tail : 1 - tail;
}

export interface PricedContract {
  readonly forward: number;
  readonly strike: number;
  readonly rate: number;
  readonly cp: 'C' | 'P';
}

export const intrinsicValue = ({ forward, strike, cp }: PricedContract) =>
  Math.max(0, cp === 'C' ? forward - strike : strike - forward);

/** What an option on a future is worth with so many seconds left, in points. */
export function black76(contract: PricedContract, seconds: number, volatility: number): number {
  const { forward, strike, rate, cp } = contract;
  if (seconds <= 0) return intrinsicValue(contract);
  const years = seconds / YEAR_SECONDS;
  const discount = Math.exp(-rate * years);
  if (volatility <= 0) return discount * intrinsicValue(contract);
  const spread = volatility * Math.sqrt(years);
  const d1 = Math.log(forward / strike) / spread + spread / 2;
  const d2 = d1 - spread;
  const value =
    cp === 'C' ? forward * normal(d1) - strike * normal(d2) : strike * normal(-d2) - forward * normal(-d1);
  return Math.max(0, discount * value);
}

/** The volatility that makes a price, if there is one. */
export function implied(price: number, contract: PricedContract, seconds: number): number | undefined {
  const floor = black76(contract, seconds, 0);
  if (price <= floor + Math.max(1e-9, price * 1e-10)) return undefined;
  if (price > black76(contract, seconds, LARGEST_VOLATILITY)) return undefined;
  let [low, high] = [0, LARGEST_VOLATILITY];
  for (let step = 0; step < 64; step++) {
    const middle = (low + high) / 2;
    if (black76(contract, seconds, middle) < price) low = middle;
    else high = middle;
  }
  return (low + high) / 2;
}
