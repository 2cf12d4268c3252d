/**
 * Turns a table of terms and rates into a rate for any number of days, by sorting the points once
 * and walking them until the wanted day is reached.
 */
const DAYS_PER_UNIT = { d: 1, m: 30, y: 365 } as const;

/** Annual risk-free rates by term in days, linear in between and flat outside. */
export class RateCalculator {
  readonly rates: ReadonlyMap<number, number>;
  readonly #curve: readonly (readonly [days: number, rate: number])[];

  constructor(rates: Iterable<readonly [number, number]> = []) {
    // The map keeps the last rate of a repeated term. "30d" and "1m" are both 30 days, so they
    // leave one point and no division by zero in getRate.
    this.rates = new Map(rates);
    this.#curve = [...this.rates].sort(([a], [b]) => a - b);
  }

  /** From terms such as "1d", "3m" and "1y". */
  static fromDto(dto: Readonly<Record<string, number>>): RateCalculator {
    return new RateCalculator(Object.entries(dto).map(([key, rate]) => [parseTerm(key), rate] as const));
  }

  getRate(dte: number): number {
    const curve = this.#curve;
    const first = curve[0];
    if (!first) return 0;
    let [lowerDays, lowerRate] = first;
    if (dte <= lowerDays) return lowerRate;
    for (let i = 1; i < curve.length; i++) {
      const [days, rate] = curve[i]!;
      // With 0.02 at 30 days and 0.03 at 90, 45 days give 0.02 + 0.01 * 15 / 60 = 0.0225.
      if (dte <= days) return lowerRate + ((rate - lowerRate) * (dte - lowerDays)) / (days - lowerDays);
      lowerDays = days;
      lowerRate = rate;
    }
    return lowerRate;
  }
}

function parseTerm(key: string): number {
  const unit = key.slice(-1);
  const count = Number.parseInt(key, 10);
  if (!(unit === 'd' || unit === 'm' || unit === 'y') || Number.isNaN(count)) {
    throw new Error(`Unsupported rate period format: ${key}`);
  }
  return count * DAYS_PER_UNIT[unit];
}
