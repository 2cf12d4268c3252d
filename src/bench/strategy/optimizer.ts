import { SimulatedMarket } from '@/local-market/market/simulated-market';
import { marketDataObject } from '@/local-market/service/options/market-data-object';
import { Sentiment } from '@/strategy-core/definitions/categories';
import { MarketDataBuilder } from '@/strategy-core/instruments/market-data-builder';
import { OptimizerEngine } from '@/strategy-core/optimizer/OptimizerEngine';
import { pickBest } from '@/strategy-core/optimizer/pick-best';
import { sentimentToTarget } from '@/strategy-core/optimizer/targets';
import { type Figure, median } from '../measure';

/** Every view of every product's main month, from the click to the best strategies. */
export function benchOptimizer(): Figure[] {
  const market = new SimulatedMarket();
  const at = Date.now();
  const times: number[] = [];
  for (const product of market.products) {
    const month = market.mainSeries(product, at);
    if (!month) continue;
    const symbol = month.underlying.id;
    const { context } = new MarketDataBuilder(marketDataObject({ market, at }, product, [month.exp])!);
    const underlying = context.instruments.getEquity(symbol)!;
    const [series] = context.instruments.getChain(symbol)!.series;
    for (const sentiment of Object.values(Sentiment)) {
      const start = performance.now();
      const target = sentimentToTarget(underlying, sentiment, series!);
      pickBest(new OptimizerEngine(sentiment, symbol, context, target, series!.value).run(), 0.5);
      times.push(performance.now() - start);
    }
  }
  return [
    { name: 'First search of the optimizer', value: times[0]!, unit: 'ms' },
    { name: 'Search of the optimizer, median over all products', value: median(times), unit: 'ms' },
    { name: 'Search of the optimizer, the longest', value: Math.max(...times), unit: 'ms' },
  ];
}
