import {
  type QueryFrequency,
  resolveTimeSeriesQueryFrequency,
  type TimeWindow,
} from '@/shared-core/calendar/query-windows';
import { getFrequencyMinutes } from '@/shared-core/calendar/series-time';
import { isTradeTime } from '@/shared-core/calendar/trade-time';
import { addDays, formatTime, instantOf, MINUTE_MS, startOfDay, type TimeInput } from '@/shared-core/clock';
import {
  convertOrderItemsToInstruments,
  type InstrumentRequestEntry,
} from '@/shared-core/instruments/instruments';
import { computePortfolioAttribution, type ProfitDataPoint } from '../attribution/portfolio-attribution';
import { EMPTY_COMPONENT, type StrategyPosition } from '../attribution/position-attribution';
import {
  convertInstrumentResultsToStrategyPositions,
  type InstrumentSeriesResult,
} from '../attribution/strategy-positions';
import { resolveInstrumentKey } from '../simulation/instrument-cards';
import { getTradeItems, type SavedTrade } from './trade-types';

export interface SeriesQuery extends TimeWindow {
  instruments: InstrumentRequestEntry[];
  freq: QueryFrequency;
  /** The caller's preset, passed through. */
  selectedTimeRange?: string;
}

export type SeriesQueryFunction = (
  query: SeriesQuery,
) => Promise<{ results?: InstrumentSeriesResult[] | null } | null | undefined>;

interface ProfitSeries {
  profitData: ProfitDataPoint[];
  /** What was really asked for. */
  effectiveSessionRange: TimeWindow;
}

export interface FetchedProfitSeries extends ProfitSeries {
  instrumentResults: InstrumentSeriesResult[];
  strategyPositions: StrategyPosition[];
}

/** Whole days, a window that ends today up to now. */
export function buildCalendarDateRangeWindow({
  startDate,
  endDate,
  now = Date.now(),
}: {
  startDate: TimeInput;
  endDate: TimeInput;
  now?: TimeInput;
}): TimeWindow {
  const start = startOfDay(instantOf(startDate));
  const end = addDays(startOfDay(instantOf(endDate)), 1) - 1;
  if (!(start <= end)) throw new Error('无效的日期范围');
  return { startTime: formatTime(start), endTime: formatTime(Math.min(end, instantOf(now))) };
}

/** Nothing is known before the first trade was opened. */
export function resolveTimeSeriesQueryRangeAndFrequency(
  trades: readonly SavedTrade[],
  requestedSessionRange: TimeWindow,
): { effectiveSessionRange: TimeWindow; freq: QueryFrequency } {
  const opened = trades.map(({ created }) => instantOf(created ?? '')).filter(Number.isFinite);
  // Without a readable time for each trade, all that was asked for is looked through.
  const earliest = opened.length === trades.length ? Math.min(...opened) : Number.NaN;
  const { startTime, endTime } = requestedSessionRange;
  const effectiveSessionRange =
    Number.isFinite(earliest) && earliest > instantOf(startTime)
      ? { startTime: formatTime(earliest), endTime }
      : requestedSessionRange;
  const freq = resolveTimeSeriesQueryFrequency(
    effectiveSessionRange.startTime,
    effectiveSessionRange.endTime,
  );
  return { effectiveSessionRange, freq };
}

/** Zeros of the day session from the requested start on, so that a chart spans its whole range. */
export function buildLeadingZeroProfitData(
  requestedSessionRange: Pick<TimeWindow, 'startTime'>,
  padUntilTime: string,
  freq: string,
): ProfitDataPoint[] {
  const start = instantOf(requestedSessionRange.startTime);
  const end = instantOf(padUntilTime);
  if (!(end > start)) return [];
  const step = (getFrequencyMinutes(freq) ?? Number.POSITIVE_INFINITY) * MINUTE_MS;
  const points: ProfitDataPoint[] = [];
  for (let time = start; time < end; time += step) {
    if (isTradeTime({ now: time, hasNightTrading: false }))
      points.push({ time: formatTime(time), ...EMPTY_COMPONENT });
  }
  return points;
}

export function buildProfitDataSeriesFromStrategyPositions(
  trades: readonly SavedTrade[],
  strategyPositions: readonly StrategyPosition[],
  requestedSessionRange: TimeWindow,
  holidays: readonly string[] = [],
): ProfitSeries {
  const { effectiveSessionRange } = resolveTimeSeriesQueryRangeAndFrequency(trades, requestedSessionRange);
  const points = computePortfolioAttribution(strategyPositions, holidays);
  const freq = resolveTimeSeriesQueryFrequency(
    requestedSessionRange.startTime,
    requestedSessionRange.endTime,
  );
  const [first] = points;
  const padding = first ? buildLeadingZeroProfitData(requestedSessionRange, first.time, freq) : [];
  return { profitData: [...padding, ...points], effectiveSessionRange };
}

/** The distinct instruments of all trades. */
export function convertTradesToInstruments(trades: readonly SavedTrade[]): InstrumentRequestEntry[] {
  return convertOrderItemsToInstruments(trades.flatMap(getTradeItems));
}

/** Asks for the series of the trades' instruments and turns them into the profit over time. */
export async function fetchProfitDataSeries(request: {
  trades: readonly SavedTrade[];
  selectedTimeRange?: string;
  requestedSessionRange: TimeWindow;
  queryFn: SeriesQueryFunction;
  holidays?: readonly string[];
  useSeriesFirstPointAsBasis?: boolean;
}): Promise<FetchedProfitSeries> {
  const { trades, requestedSessionRange, selectedTimeRange } = request;
  const { effectiveSessionRange, freq } = resolveTimeSeriesQueryRangeAndFrequency(
    trades,
    requestedSessionRange,
  );
  const instruments = convertTradesToInstruments(trades);
  if (instruments.length === 0) {
    return { profitData: [], effectiveSessionRange, instrumentResults: [], strategyPositions: [] };
  }
  const reply = await request.queryFn({ instruments, freq, ...effectiveSessionRange, selectedTimeRange });
  const results = Array.isArray(reply?.results) ? reply.results : [];
  const answered = new Set(results.map(resolveInstrumentKey));
  // What the answer leaves out has no history.
  const missing = instruments.filter((instrument) => !answered.has(resolveInstrumentKey(instrument)));
  const instrumentResults = [...results, ...missing];
  const strategyPositions = convertInstrumentResultsToStrategyPositions(
    instrumentResults,
    trades,
    request.useSeriesFirstPointAsBasis ?? false,
    requestedSessionRange.startTime,
  );
  const series = buildProfitDataSeriesFromStrategyPositions(
    trades,
    strategyPositions,
    requestedSessionRange,
    request.holidays,
  );
  return { ...series, instrumentResults, strategyPositions };
}

export function calculateSingleTradeProfitSeries(
  trade: SavedTrade,
  instrumentResults: readonly InstrumentSeriesResult[],
): { time: string; totalProfit: number }[] {
  if (getTradeItems(trade).length === 0) throw new Error('该交易没有包含任何期权项');
  const positions = convertInstrumentResultsToStrategyPositions(instrumentResults, [trade], false);
  return computePortfolioAttribution(positions).map(({ time, totalProfit }) => ({ time, totalProfit }));
}
