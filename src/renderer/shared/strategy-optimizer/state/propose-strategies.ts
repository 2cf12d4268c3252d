import { StrategyDefinition } from '@/strategy-core/definitions/catalog';
import type { Sentiment } from '@/strategy-core/definitions/categories';
import { OptimizerEngine, type OptimizerRecord } from '@/strategy-core/optimizer/OptimizerEngine';
import type { OptimizationResult } from '@/strategy-core/optimizer/optimizer-records';
import { pickBest } from '@/strategy-core/optimizer/pick-best';
import type { Strategy } from '@/strategy-core/strategy/strategy';
import type { OptimizerMarket } from './optimizer-market';

/** The best strategy of its kind. */
export interface Proposal extends OptimizationResult {
  strategy: Strategy;
}

/** Everything that the market offers for a view; which of it is best depends on the mix. */
export function runOptimization(
  { context, underlying, series }: OptimizerMarket,
  sentiment: Sentiment,
  targetPrice: number,
): OptimizerRecord[] {
  return new OptimizerEngine(sentiment, underlying.symbol, context, targetPrice, series.value).run();
}

const place = ({ strategy }: Proposal) => StrategyDefinition.definitions.indexOf(strategy.definition);

/** One strategy of each kind, in the order of the catalogue. `mix`: 0 for the highest return, 100 for the best chance. */
export function filterResults(records: readonly OptimizerRecord[], mix: number): Proposal[] {
  return pickBest(records, mix / 100)
    .filter((result): result is Proposal => result.strategy !== undefined)
    .sort((a, b) => place(a) - place(b));
}
