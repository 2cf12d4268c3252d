import { DateTime } from 'luxon';
import { afterEach, expect, it } from 'vitest';
import { parseTime } from '@/shared-core/clock';
import { ClockContext } from '@/strategy-core/calendar/clock-context';
import { StrategyDefinition as Kind } from '@/strategy-core/definitions/catalog';
import { Sentiment } from '@/strategy-core/definitions/categories';
import type { MarketDataDto } from '@/strategy-core/instruments/market-data';
import { MarketDataBuilder } from '@/strategy-core/instruments/market-data-builder';
import { OptimizerEngine } from '@/strategy-core/optimizer/OptimizerEngine';
import { pickBest } from '@/strategy-core/optimizer/pick-best';
import { sentimentToTarget } from '@/strategy-core/optimizer/targets';
import { VendorStrategyAdapter } from '@/strategy-core/session/vendor-strategy-adapter';
import type { OptionItem } from '@/strategy-core/strategy/option-item';
import type { Strategy } from '@/strategy-core/strategy/strategy';
import type { OptionSeries } from '../../market/options/series';
import { SimulatedMarket } from '../../market/simulated-market';
import { marketDataObject } from './market-data-object';

const market = new SimulatedMarket();
const domestic = market.products.filter(({ isOverseas }) => !isOverseas);
let clock: ClockContext;
afterEach(() => clock.dispose());

const openAt = (text: string) => {
  const at = parseTime(text)!;
  clock = new ClockContext(DateTime.fromMillis(at));
  return at;
};

/** The best strategies for every view of the market, by return and by chance. */
function propose({ id, exp, underlying, product }: OptionSeries, at: number) {
  const data = marketDataObject({ market, at }, product, [exp])!;
  const { context } = new MarketDataBuilder(data);
  const equity = context.instruments.getEquity(underlying.id)!;
  const month = [...context.instruments.getChain(underlying.id)!.series].find(({ value }) => value === id)!;
  const results = Object.values(Sentiment).flatMap((sentiment) => {
    const target = sentimentToTarget(equity, sentiment, month);
    const records = new OptimizerEngine(sentiment, underlying.id, context, target, id).run();
    return [0, 1].flatMap((mix) => pickBest(records, mix));
  });
  return { data, strategies: [...new Set(results.map(({ strategy }) => strategy!))] };
}

/** What the market data object asks of who opens the leg. */
function getPriceToOpen(data: MarketDataDto, { instrument, isLong, isCall, strike }: OptionItem) {
  const { name, chain } = instrument.series;
  const month = [data.context.i.c![chain!.symbol]!].flat().find(({ n }) => n === name)!;
  const quote = month.s[String(strike)]![isCall ? 'c' : 'p']!;
  return isLong ? quote.a : quote.b;
}

/** As the builder opens it from a link, which carries no prices. */
function rebuild(adapter: VendorStrategyAdapter, { home, items, isCashSecured }: Strategy): Strategy {
  const legs = items.map(({ symbol, quantity }) => ({ symbol, quantity }));
  adapter.resetStrategyDto({ symbol: home!.symbol, items: legs, isCashSecured });
  return adapter.assertCurrentStrategy();
}

function expectTradable(series: OptionSeries, at: number): Strategy[] {
  const { data, strategies } = propose(series, at);
  const legs = strategies.flatMap(({ options }) => options);
  expect(legs.map(({ basis }) => basis)).toEqual(legs.map((item) => getPriceToOpen(data, item)));
  expect(legs.every(({ basis }) => basis > 0)).toBe(true);
  const { bids, asks } = market.quote(series.underlying, at);
  for (const { quantity } of strategies.flatMap(({ equities }) => equities)) {
    expect(quantity > 0 ? asks : bids).not.toEqual([]);
  }

  const builder = new VendorStrategyAdapter();
  builder.initialize(series.underlying.id, data);
  const figuresOf = ({ stats }: Strategy) => [stats.maxLoss, stats.chance, ...stats.breakevens];
  const rebuilt = strategies.map((strategy) => figuresOf(rebuild(builder, strategy)));
  expect(rebuilt).toEqual(strategies.map(figuresOf));
  return strategies;
}

it('proposes for every product what can be opened at the shown prices, and the same in the builder', () => {
  const at = openAt('2026-04-01 14:08:23');
  for (const product of domestic) {
    const main = market.mainSeries(product, at);
    if (!main) continue;
    const kinds = expectTradable(main, at).map(({ definition }) => definition);
    expect(kinds.length).toBeGreaterThan(5);
    if (product.isFund) {
      expect(kinds).toEqual(
        expect.arrayContaining([Kind.ironCondor, Kind.ironButterfly, Kind.shortStrangle]),
      );
    }
  }
});

it('proposes nothing that nobody stands against at a price limit', () => {
  const at = openAt('2026-04-02 14:20:41');
  const limited = domestic
    .flatMap((product) => market.series(product, at))
    .filter(({ underlying }) => {
      const { bids, asks } = market.quote(underlying, at);
      return bids.length === 0 || asks.length === 0;
    });
  expect(limited.length).toBeGreaterThan(1);
  for (const series of limited) expectTradable(series, at);
});
