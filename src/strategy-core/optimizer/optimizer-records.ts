import type { Strategy } from '../strategy/strategy';

/** One priced strike combination of a definition. */
export class OptimizationCandidate {
  strategy?: Strategy;
  /** At the target price. */
  profit = 0;
  strikes: number[] = [];
  /** Of a profit, 0 to 1. */
  chance = 0;
  breakevens: number[] = [];
  maxRisk = 0;
  /** In percent of risk or collateral. */
  roi = 0;
  collateral?: number;
  normalizedRoi = 0;
  normalizedChance = 0;
  composite = 0;

  /** Places return and chance between the smallest and the largest of a set; all equal counts as the best. */
  normalize(max: OptimizationCandidate, min: OptimizationCandidate): void {
    this.normalizedRoi = place(this.roi, min.roi, max.roi);
    this.normalizedChance = place(this.chance, min.chance, max.chance);
  }
}

function place(value: number, min: number, max: number): number {
  return max === min ? 1 : (value - min) / (max - min);
}

/** The best candidate of a definition as the result list shows it. */
export class OptimizationResult {
  strategy?: Strategy;
  roi = 0;
  chance = 0;
  maxRisk = 0;
  profit = 0;
  composite = 0;
  collateral?: number;
  breakevens: number[] = [];
  /** Relative to the best of all results. */
  normalizedChance = 0;
  normalizedRoi = 0;
  listKey = 0;
}

/** Holds one object for views that compare by the holder. */
export class StrategyHandle<T> {
  readonly object: T;

  constructor(object: T) {
    this.object = object;
  }
}

export const StrategyCoreSettings = {
  /** Milliseconds between two looks at whether a long computation is still wanted. */
  uiDebounceRate: 100,
} as const;
