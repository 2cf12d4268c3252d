import { RateCalculator } from './pricing';

/** Risk-free rates by term, as clients get them. */
export const RATES = { '1d': 0.014, '1m': 0.0155, '3m': 0.016, '6m': 0.0165, '1y': 0.017 } as const;

const curve = RateCalculator.fromDto(RATES);

export function rateFor(years: number): number {
  return curve.getRate(years * 365);
}
