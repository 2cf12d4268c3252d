import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { StrategyDefinition as Kind } from '../definitions/catalog';
import { Sentiment } from '../definitions/categories';
import type { Equity } from '../instruments/equity';
import { MarketDataBuilder } from '../instruments/market-data-builder';
import type { OptionSeries } from '../instruments/option-series';
import { createMarketData, freezeClock, JUNE } from '../test-market';
import { OptimizerEngine } from './OptimizerEngine';
import { pickBest } from './pick-best';
import { getPermutations } from './strike-permutations';
import { sentimentToTarget, targetToSentiment } from './targets';

describe('strikes to try', () => {
  const choice = { interval: 10, priceStep: 1, currentPrice: 101, targetPrice: 112 };
  const strikes = [80, 90, 100, 110, 120, 130, 140];

  it.each([
    [Kind.ironCondor, 4, [[90, 100, 120, 130]]],
    [
      Kind.inverseIronButterfly,
      4,
      [
        [90, 100, 100, 110],
        [80, 100, 100, 120],
      ],
    ],
    [
      Kind.longCallButterfly,
      3,
      [
        [100, 110, 120],
        [90, 110, 130],
        [80, 110, 140],
      ],
    ],
    [
      Kind.strangle,
      2,
      [
        [90, 110],
        [80, 120],
      ],
    ],
    [
      Kind.shortStraddle,
      2,
      [
        [100, 100],
        [110, 110],
      ],
    ],
    [
      Kind.brokenWingCalls,
      3,
      [
        [100, 110, 140],
        [90, 110, 140],
        [80, 110, 140],
      ],
    ],
    [
      Kind.brokenWingPuts,
      3,
      [
        [80, 110, 120],
        [80, 110, 130],
        [80, 110, 140],
      ],
    ],
    [Kind.coveredCall, 1, [[110], [120], [130], [140]]],
    [Kind.cashSecuredPut, 1, [[80], [90], [100]]],
    [
      Kind.putRatioBackspread,
      2,
      [
        [120, 130],
        [120, 140],
        [130, 140],
      ],
    ],
  ] as const)('for $name', (definition, optionCount, expected) => {
    expect(getPermutations(definition, optionCount, { ...choice, strikes })).toEqual(expected);
    expect(getPermutations(definition, optionCount, { ...choice, strikes: [] })).toEqual([]);
  });

  it('lie symmetrically also where they are fractions', () => {
    const fractions = Array.from({ length: 33 }, (_, index) => Number((2.2 + 0.05 * index).toFixed(2)));
    const fund = { strikes: fractions, interval: 0.05, priceStep: 0.001, currentPrice: 3, targetPrice: 3 };
    expect(getPermutations(Kind.shortStrangle, 2, fund)).toHaveLength(16);
    expect(getPermutations(Kind.ironCondor, 4, fund)).toHaveLength((16 * 15) / 2);
  });
});

describe('a search', () => {
  let thaw: () => void;
  beforeEach(() => {
    thaw = freezeClock();
  });
  afterEach(() => thaw());

  function open(change: (data: ReturnType<typeof createMarketData>) => void = () => {}) {
    const data = createMarketData([JUNE]);
    for (const { c, p } of Object.values([data.context.i.c!.CU2506!].flat()[0]!.s)) {
      Object.assign(c!, { v: 100, o: 100 });
      Object.assign(p!, { v: 100, o: 100 });
    }
    change(data);
    const { context } = new MarketDataBuilder(data);
    const underlying = context.instruments.getEquity('CU2506') as Equity;
    const series = [...context.instruments.getChain('CU2506')!.series][0] as OptionSeries;
    const run = (sentiment: Sentiment) =>
      new OptimizerEngine(
        sentiment,
        'CU2506',
        context,
        sentimentToTarget(underlying, sentiment, series),
        series.value,
      ).run();
    return { underlying, series, run };
  }

  it('prefers the return or the chance, as the mix says', () => {
    const records = open().run(Sentiment.Bullish);
    const [byReturn, byChance] = [0, 1].map((mix) => pickBest(records, mix));
    const name = (index: number) => byReturn![index]!.strategy!.definition;
    expect(byReturn!.length).toBeGreaterThan(4);
    byReturn!.forEach((result, index) => {
      expect(result.roi).toBeGreaterThanOrEqual(byChance![index]!.roi);
      expect(result.chance).toBeLessThanOrEqual(byChance![index]!.chance);
      expect(byChance![index]!.strategy!.definition).toBe(name(index));
    });
    expect(Math.max(...byReturn!.map(({ normalizedRoi }) => normalizedRoi))).toBe(1);
    expect(pickBest(records, 0)[0]!.strategy).toBe(byReturn![0]!.strategy);
  });

  it('counts no option as free that nobody sells', () => {
    const { run } = open((data) => {
      for (const { c } of Object.values([data.context.i.c!.CU2506!].flat()[0]!.s)) c!.a = 0;
    });
    const found = run(Sentiment.Bullish).filter(({ candidates }) => candidates.length > 0);
    expect(found.map(({ definition }) => definition)).toEqual(
      expect.arrayContaining([Kind.coveredCall, Kind.bullPutSpread, Kind.shortPut]),
    );
    expect(found.map(({ definition }) => definition)).not.toContain(Kind.longCall);
    expect(found.map(({ definition }) => definition)).not.toContain(Kind.bullCallSpread);
  });

  it('knows the target of each view, and the view of each target', () => {
    const { underlying, series } = open();
    const { VeryBearish, Bearish, Neutral, Bullish, VeryBullish, Directional } = Sentiment;
    for (const view of [VeryBearish, Bearish, Neutral, Bullish, VeryBullish]) {
      expect(targetToSentiment(underlying, sentimentToTarget(underlying, view, series), series)).toBe(view);
    }
    const move = series.impliedMove;
    expect([Directional, Bullish].map((view) => sentimentToTarget(underlying, view, series))).toEqual([
      move,
      100 + move,
    ]);
    const wild = { impliedMove: 90 } as OptionSeries;
    expect([Bearish, VeryBearish].map((view) => sentimentToTarget(underlying, view, wild))).toEqual([25, 10]);
  });
});
