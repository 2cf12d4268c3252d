import { StrategyDefinition } from '@/strategy-core/definitions/catalog';
import { getStrategyMetrics } from '@/strategy-core/display/strategy-metrics';
import { MarketDataBuilder } from '@/strategy-core/instruments/market-data-builder';
import { VendorStrategyAdapter } from '@/strategy-core/session/vendor-strategy-adapter';
import { OutputType } from '@/strategy-core/strategy/output-type';
import { generatePricePoints } from '@/strategy-core/table/price-points';
import { formatTableData } from '@/strategy-core/table/profit-table';
import { generateTimeline } from '@/strategy-core/table/timeline';
import { type Figure, measure } from '../measure';
import { createMarketData, MONTHS, STRIKES } from './market-data';

export function benchMarketContext(): Figure[] {
  const data = createMarketData();
  const { context } = new MarketDataBuilder(data);
  const size = `${MONTHS} months × ${STRIKES} strikes`;
  return [
    { name: `Build the context of ${size}`, value: measure(() => new MarketDataBuilder(data)), unit: 'ms' },
    {
      name: `Refresh the context of ${size}`,
      value: measure(() => new MarketDataBuilder(data, context)),
      unit: 'ms',
    },
  ];
}

/** New quotes for a strategy of four legs, and all that its page shows of it. */
export function benchStrategyRecompute(): Figure[] {
  const data = createMarketData();
  const [symbol = ''] = Object.keys(data.context.i.c ?? {});
  return [StrategyDefinition.ironCondor, StrategyDefinition.doubleDiagonal].map((definition) => {
    const adapter = new VendorStrategyAdapter(definition.id);
    const strategy = adapter.initialize(symbol, data);
    const recompute = () => {
      const series = strategy.earliestSeries!;
      for (const item of strategy.options) adapter.currentContext!.updateQuote(item.instrument, item.quote);
      const timeline = generateTimeline(series);
      const rows = generatePricePoints(600, strategy, 0.1);
      const request = { pricingTimes: timeline.times, pricePoints: rows, outputType: OutputType.ProfitLoss };
      const { table, maxValue, minValue } = adapter.calculateStrategyTableData(request);
      formatTableData(timeline, rows, table, maxValue, minValue);
      getStrategyMetrics(strategy.stats);
    };
    return { name: `Recompute a four-leg ${definition.slug}`, value: measure(recompute), unit: 'ms' };
  });
}
