import type { OptimizerRecord } from './OptimizerEngine';
import { type OptimizationCandidate, OptimizationResult } from './optimizer-records';

let nextListKey = 0;

/** The best candidate of each definition: by its return with a mix of 0, by its chance of profit with 1. */
export function pickBest(records: readonly OptimizerRecord[], mixRatio: number): OptimizationResult[] {
  const results = records.flatMap(({ candidates, createStrategy }) => {
    const best = findBest(candidates, mixRatio);
    if (!best) return [];
    // Kept with the candidate: while it stays the best one, its strategy is the same object.
    best.strategy ??= createStrategy(best.strikes);
    return [createResult(best)];
  });
  const all = records.flatMap(({ candidates }) => candidates);
  const bestChance = getHighest(all.map(({ chance }) => chance));
  const bestRoi = getHighest(all.map(({ roi }) => roi));
  for (const result of results) {
    result.normalizedChance = result.chance / bestChance;
    result.normalizedRoi = result.roi / bestRoi;
  }
  return results;
}

/** The first of equally good ones. */
function findBest(
  candidates: readonly OptimizationCandidate[],
  mixRatio: number,
): OptimizationCandidate | undefined {
  let best: OptimizationCandidate | undefined;
  for (const candidate of candidates) {
    candidate.composite = getComposite(candidate, mixRatio);
    if (candidate.composite > (best?.composite ?? 0)) best = candidate;
  }
  return best;
}

function getComposite(candidate: OptimizationCandidate, mixRatio: number): number {
  return Math.min(candidate.normalizedRoi, 1 - mixRatio) + Math.min(candidate.normalizedChance, mixRatio);
}

/** Unknown figures don't count. */
const getHighest = (values: readonly number[]) => Math.max(0, ...values.filter(Number.isFinite));

function createResult(candidate: OptimizationCandidate): OptimizationResult {
  const { strategy, roi, chance, maxRisk, profit, composite, collateral, breakevens } = candidate;
  return Object.assign(new OptimizationResult(), {
    strategy,
    roi,
    chance,
    maxRisk,
    profit,
    composite,
    collateral,
    breakevens,
    listKey: nextListKey++,
  });
}
