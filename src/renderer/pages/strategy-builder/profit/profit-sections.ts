import type { PortfolioProfitSeries } from '@/http/trades/trade-queries';
import { resolveTimeSeriesQueryFrequency, type TimeWindow } from '@/shared-core/calendar/query-windows';
import { formatTime, type Moment } from '@/shared-core/clock';
import { type Currency, currencyOf } from '@/shared-core/format/currency';
import { findProductProfile, type ProductProfile } from '@/shared-core/products/product-profile';
import type { PROFIT_COMPONENT_KEYS } from '@/strategy-core/attribution/position-attribution';
import { buildSimulatedChartDisplayData } from '@/strategy-core/simulation/display-times';
import {
  type InstrumentCard,
  mapResultToCard,
  sortInstrumentCardsByDisplayOrder,
} from '@/strategy-core/simulation/instrument-cards';
import {
  buildPortfolioValueData,
  type PortfolioValuePoint,
  type PortfolioValueSummary,
} from '@/strategy-core/simulation/portfolio-value';
import {
  buildSimulatedPositionRows,
  type SimulatedPositionRow,
} from '@/strategy-core/simulation/position-rows';

/** The profit at a time and, where it is known, what it comes from. */
export type ProfitChartPoint = { time: string; totalProfit: number | null } & Partial<
  Record<(typeof PROFIT_COMPONENT_KEYS)[number], number>
>;

/** What is shown of trades over a stretch of time. */
export interface PortfolioProfitSectionsData {
  /** One for each contract. */
  positionRows: SimulatedPositionRow[];
  /** Of all amounts. */
  currency: Currency;
  /** As far as the prices reach; empty, as the values are, while one contract has none. */
  portfolioProfitChartData: ProfitChartPoint[];
  portfolioValueChartData: PortfolioValuePoint[];
  /** Null while no value is known. */
  portfolioValueSummary: PortfolioValueSummary | null;
  /** On common times, which go on to the end of a running day. */
  chartDisplayData: { portfolioChartData: ProfitChartPoint[]; instrumentCards: InstrumentCard[] };
  /** From what was asked for to the last known prices. */
  effectiveSessionRange: TimeWindow;
}

export function buildProfitSections(
  { instrumentResults, strategyPositions, profitData, holidays, ...series }: PortfolioProfitSeries,
  profiles: readonly ProductProfile[],
  now: Moment = Date.now(),
): PortfolioProfitSectionsData {
  const { startTime, endTime } = series.effectiveSessionRange;
  // A running interval carries the time of its end.
  const lastTime = [profitData.at(-1)?.time ?? endTime, formatTime(now)].sort()[0] as string;
  const effectiveSessionRange = { startTime, endTime: lastTime };
  const cards = sortInstrumentCardsByDisplayOrder(
    instrumentResults.map((result, index) => mapResultToCard(result, index, profiles)),
  );
  const chartDisplayData = buildSimulatedChartDisplayData<ProfitChartPoint>(profitData, cards, {
    now,
    paddingFrequency: resolveTimeSeriesQueryFrequency(startTime, effectiveSessionRange.endTime),
  });
  const positionRows = buildSimulatedPositionRows(cards, strategyPositions, holidays);
  const isWhole = positionRows.every(({ profit }) => profit !== null);
  const portfolioChartData = isWhole ? chartDisplayData.portfolioChartData : [];
  const initialValue = positionRows.reduce((sum, { cost }) => sum + cost, 0);
  const value = buildPortfolioValueData(portfolioChartData, initialValue);
  return {
    positionRows,
    currency: currencyOf(findProductProfile(profiles, cards[0]?.productUnd)),
    portfolioProfitChartData: isWhole ? profitData : [],
    portfolioValueChartData: value.chartData,
    portfolioValueSummary: value.summary,
    chartDisplayData: { ...chartDisplayData, portfolioChartData },
    effectiveSessionRange,
  };
}
