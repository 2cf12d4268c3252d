import { currencyOf } from '@/shared-core/format/currency';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { buildStrategySharePath } from '@/strategy-core/codec/share-route';
import { StrategyInstructions } from '@/strategy-core/display/strategy-instructions';
import { formatMaxProfit, getCompactStrategySummaryMetrics } from '@/strategy-core/display/strategy-metrics';
import type { Proposal } from '../state/propose-strategies';
import { calculateChanceColor } from './chance-color';

interface StrategyCardViewModel {
  strategyName: string;
  strategyInstructions: string[];
  /** The builder with this strategy. */
  strategyBuilderUrl: string;
  maxLoss: string;
  profit: string;
  chanceOfProfit: string;
  chanceColor: string;
}

/** `expiration`: YYYYMM */
export function buildStrategyCardViewModel(
  { strategy, profit, normalizedChance }: Proposal,
  profile: Pick<ProductProfile, 'productUnd' | 'isOverseas'>,
  expiration: string,
): StrategyCardViewModel {
  const { definition, stats } = strategy;
  const { productUnd } = profile;
  const currency = currencyOf(profile);
  const { maxLoss, chanceOfProfit } = getCompactStrategySummaryMetrics(stats, currency);
  return {
    strategyName: definition.name,
    strategyInstructions: StrategyInstructions.getInstructions(strategy, {
      length: 'short',
      strikes: 'real',
    }),
    strategyBuilderUrl:
      buildStrategySharePath({ productUnd, expiration, definitionId: definition.id, strategy }) ?? '',
    maxLoss,
    profit: formatMaxProfit(profit, currency),
    chanceOfProfit,
    chanceColor: calculateChanceColor(normalizedChance),
  };
}
