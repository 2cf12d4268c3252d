import { QueryClient } from '@tanstack/react-query';
import { DateTime } from 'luxon';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { marketApi } from '@/http/market/market-queries';
import { tradeApi } from '@/http/trades/trade-api';
import { tradeQueries } from '@/http/trades/trade-queries';
import { SimulatedMarket } from '@/local-market/market/simulated-market';
import { instrumentSeries } from '@/local-market/service/charts/instrument-series';
import { readSeriesWindow } from '@/local-market/service/charts/series-window';
import { marketDataObject } from '@/local-market/service/options/market-data-object';
import { parseTime } from '@/shared-core/clock';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { ClockContext } from '@/strategy-core/calendar/clock-context';
import { StrategyDefinition as Kind, strategyRegistries } from '@/strategy-core/definitions/catalog';
import { saveStrategyUtils } from '@/strategy-core/records/order-items';
import type { StrategyRecord } from '@/strategy-core/strategy/strategy-dto';
import { buildCalendarDateRangeWindow } from '@/strategy-core/trades/profit-series';
import { createSimulatedTrade } from '@/strategy-core/trades/saved-trades';
import { presetWindow } from './backtest/date-range';
import { buildGreekSummaryData } from './profit/profit-components';
import { computeProfitMetrics, nameUnpriced } from './profit/profit-metrics';
import { buildProfitSections } from './profit/profit-sections';
import { readBuilderRoute } from './route/builder-route';
import { takeUpRoute } from './route/take-up-route';
import { BuilderStrategySession } from './session/BuilderStrategySession';
import { createShareSnapshot } from './session/share-snapshot';

/** What the builder tells of a strategy in one place, and what it tells of it in another. */

const AT = parseTime('2026-03-18 10:35:00')!;
const market = new SimulatedMarket();
const view = { market, at: AT };

let clock: ClockContext;
beforeAll(() => {
  clock = new ClockContext(DateTime.fromMillis(AT));
  vi.useFakeTimers({ toFake: ['Date'], now: AT });
  vi.stubGlobal('window', { location: { origin: 'app://terminal' } });
  vi.spyOn(marketApi, 'getHolidays').mockResolvedValue('20260101,20260217');
  vi.spyOn(tradeApi, 'getInstrumentSeriesBatch').mockImplementation(
    async ({ instruments, freq, startTime, endTime }) => {
      const window = readSeriesWindow({ freq, start_time: startTime, end_time: endTime });
      return { results: instruments.map((request) => instrumentSeries(view, request, window)) };
    },
  );
});
afterAll(() => {
  clock.dispose();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/** Call and put of a strike, with what is asked and bid. */
type Pair = Record<'c' | 'p', { a?: unknown; b?: unknown }>;

function open(code: string, change?: (pair: Pair, at: number) => void) {
  const product = market.products.find((one) => one.code === code)!;
  const productProfile = {
    productUnd: code,
    productOpt: product.optionCode,
    productAlias: product.name,
    availableExpirations: market.series(product, AT).map(({ exp, expDate }) => ({ exp, expDate })),
  } as ProductProfile;
  const activeExpiration = market.mainSeries(product, AT)!.exp;
  const marketDataDto = marketDataObject(view, product, [])!;
  const months = Object.values(marketDataDto.context.i.c ?? {}).flat() as { s: Record<string, Pair> }[];
  for (const { s } of months) for (const [at, pair] of Object.values(s).entries()) change?.(pair, at);
  const build = (definitionId: number, initialStrategyDto?: StrategyRecord) => {
    const session = new BuilderStrategySession();
    session.shared.setSurroundings({ activeProfile: productProfile });
    session.sync({ productProfile, activeExpiration, marketDataDto, definitionId, initialStrategyDto });
    return session.shared.helpers.getCurrentStrategy()!;
  };
  return { productProfile, activeExpiration, build };
}

async function backtest(code: string, kind: 'ironCondor' | 'coveredCall', sessionRange = presetWindow('7D')) {
  const { productProfile, activeExpiration, build } = open(code);
  const strategy = build(Kind[kind].id);
  const spec = saveStrategyUtils.getSaveTradeSpec(strategy, productProfile, activeExpiration);
  const trades = [createSimulatedTrade(spec, sessionRange.startTime)];
  const query = tradeQueries.portfolioProfitSeries({ trades, sessionRange });
  const series = await new QueryClient().fetchQuery(query);
  return { strategy, sections: buildProfitSections(series, [productProfile]) };
}

it.each([
  ['M', 'ironCondor', 'seven days'],
  ['M', 'ironCondor', 'days of his own'],
  ['510050', 'coveredCall', 'seven days'],
] as const)('%s %s over %s: curve, bars, table and summary tell one profit', async (code, kind, days) => {
  const sessionRange =
    days === 'seven days'
      ? presetWindow('7D')
      : buildCalendarDateRangeWindow({ startDate: '2026-02-25', endDate: '2026-03-12' });
  const { strategy, sections } = await backtest(code, kind, sessionRange);
  const { positionRows, chartDisplayData, portfolioProfitChartData, ...value } = sections;
  expect(positionRows.map(({ quantity }) => quantity).sort()).toEqual(
    strategy.items.map(({ quantity }) => quantity).sort(),
  );
  const { profit, cost } = computeProfitMetrics(positionRows);
  expect(Math.abs(profit)).toBeGreaterThan(1);
  const [total, ...parts] = buildGreekSummaryData(portfolioProfitChartData).map((bar) => bar.value);
  const summary = value.portfolioValueSummary!;
  expect([
    chartDisplayData.portfolioChartData.findLast(({ totalProfit }) => totalProfit !== null)?.totalProfit,
    total,
    parts.reduce((sum, part) => sum + part, 0),
    summary.currentValue - summary.initialValue,
    Math.abs(summary.initialValue) - cost! + profit,
  ]).toEqual(Array(5).fill(expect.closeTo(profit, 6)));
});

type Results = Awaited<ReturnType<typeof tradeApi.getInstrumentSeriesBatch>>['results'];

it.each<[string, (result: Results[number]) => Results]>([
  ['is empty', (result) => [{ ...result, price_series: [], greek_series: [] }]],
  ['is refused', (result) => [{ ...result, success: false, price_series: null, greek_series: null }]],
  ['is left out', () => []],
])('claims no return, cost or value when the history of one contract %s', async (_, spoil) => {
  const ask = vi.mocked(tradeApi.getInstrumentSeriesBatch).getMockImplementation()!;
  for (const kind of ['ironCondor', 'coveredCall'] as const) {
    vi.mocked(tradeApi.getInstrumentSeriesBatch).mockImplementationOnce(async (query) => {
      const [first, ...others] = (await ask(query)).results;
      return { results: [...spoil(first!), ...others] };
    });
    const { strategy, sections } = await backtest('M', kind);
    const { positionRows, chartDisplayData, portfolioProfitChartData, portfolioValueSummary } = sections;
    expect(positionRows).toHaveLength(strategy.items.length);
    const missing = positionRows.filter(({ latestPrice }) => latestPrice === null);
    expect([missing.length, nameUnpriced(positionRows)]).toEqual([1, missing[0]?.symbol]);
    expect(computeProfitMetrics(positionRows)).toMatchObject({ cost: null, roi: null });
    expect(chartDisplayData.portfolioChartData).toEqual([]);
    expect([portfolioProfitChartData, portfolioValueSummary]).toEqual([[], null]);
  }
});

const legsOf = ({ items }: ReturnType<ReturnType<typeof open>['build']>) =>
  items.map(({ symbol, quantity }) => `${symbol} ${quantity}`).sort();

it.each(['M', '510050'])('%s: the link of every template opens the same legs', (code) => {
  const place = open(code);
  const { productProfile, activeExpiration, build } = place;
  const offered = strategyRegistries.map(([kind]) => kind).filter((kind) => kind !== Kind.custom);
  for (const { id } of offered) {
    const strategy = build(id);
    const snapshot = createShareSnapshot(strategy, '', {
      productUnd: productProfile.productUnd,
      activeExpiration,
      definitionId: id,
    })!;
    const route = readBuilderRoute(undefined, new URL(snapshot.url).searchParams, [productProfile]);
    const start = takeUpRoute(route, [productProfile], undefined);
    expect(start.selection).toEqual({ product: productProfile.productUnd, expiration: activeExpiration });
    expect(legsOf(build(start.definitionId, start.strategy))).toEqual(legsOf(strategy));
    expect(snapshot.legs.map(({ symbol, quantity }) => `${symbol} ${quantity}`).sort()).toEqual(
      legsOf(strategy),
    );
  }
});

it.each<[string, (pair: Pair, at: number) => void]>([
  [
    'every other strike is unquoted',
    ({ c, p }, at) => {
      if (at % 2) c.a = c.b = p.a = p.b = 0;
    },
  ],
  [
    'the market is at its upper limit',
    ({ c, p }) => {
      c.a = p.b = 0;
    },
  ],
  [
    'the market is at its lower limit',
    ({ c, p }) => {
      c.b = p.a = 0;
    },
  ],
])('no template reads as riskless when %s', (_, change) => {
  for (const code of ['M', '510050']) {
    const { build } = open(code, change);
    for (const [{ id, name, template }] of strategyRegistries) {
      if (!template?.items.length) continue;
      const { maxLoss, chance } = build(id).stats;
      expect([code, name, maxLoss <= 0, chance === 1]).toEqual([code, name, false, false]);
    }
  }
});
