import { currencyOf } from '@/shared-core/format/currency';
import { resolveTimelinePoint } from '../../../shared/payoff/analysis/timeline-point';
import { hasChartPrice } from '../../../shared/payoff/chart/price-range';
import type { StrategyBuilder } from '../session/use-strategy-builder';

/** What the payoff chart draws; nothing while it can't. */
export function getChartView({
  activeProfile,
  currentStrategy,
  renderVersion,
  viewConfig,
  timelinePoints,
}: StrategyBuilder) {
  const { outputType, impliedRange, timelineIndex } = viewConfig;
  const dte =
    resolveTimelinePoint(timelinePoints, timelineIndex)?.dte ?? currentStrategy?.earliestSeries?.dte;
  const range = impliedRange.currentValue;
  if (!currentStrategy || !hasChartPrice(currentStrategy) || dte === undefined || !(range > 0)) {
    return undefined;
  }
  return {
    strategy: currentStrategy,
    revision: renderVersion,
    dte: Math.max(0, dte),
    outputType,
    currency: currencyOf(activeProfile),
    range,
    count: 3,
  };
}
