import { chartApi } from '@/http/charts/chart-api';
import { marketApi } from '@/http/market/market-queries';
import { alignIntradayTimestamp, periodMs } from '@/shared-core/calendar/bar-times';
import { LARGEST_LAG_MS } from '@/shared-core/calendar/exchange-tick-time';
import { resolveSymbolTradingRanges, type SessionSymbolInfo } from '@/shared-core/calendar/symbol-window';
import { TradingHours } from '@/shared-core/calendar/trading-hours';
import { DAY_MS, type Moment, SECOND_MS } from '@/shared-core/clock';
import {
  type DailyOhlcRecord,
  filterFlatKlinePlaceholders,
  type HistoryBar,
  mergeCurrentTradingDayBar,
  parseHistoryBars,
  readVolatilities,
  toHistoryBar,
} from '@/shared-core/series/history-bars';
import { tradeTimeMs } from '@/shared-core/series/trade-time';
import { type ChartRange, getChartResolution } from '../settings/chart-periods';
import { addVolatilities, toChartBars } from './chart-bars';
import { compactTradeDay, dailyBarTradingDay } from './daily-trading-day';
import type { KlineBar, KlineSeries } from './kline-series';

export interface KlineHistory {
  bars: KlineBar[];
  /** Null: the product's hours are not known. */
  hours: TradingHours | null;
  /** Lots of the running trading day in these bars, when they hold all of it. */
  dayVolume?: number;
  /** Volatilities that are slower than the prices: done when these bars have them. */
  late?: Promise<void>;
  /** The running trading day, where the series can't tell it for as long as it is shown. */
  tradingDay?: string;
}

/** Describes a contract; the answer may be a day old. */
type FindSymbol = (ticker: string) => Promise<SessionSymbolInfo>;

/** So long prices wait for their volatilities. */
const PATIENCE_MS = 300;
const patience = () => new Promise((resolve) => setTimeout(resolve, PATIENCE_MS, 'late'));

const toSeconds = (ms: number) => Math.floor(ms / SECOND_MS);
const orNone = <T>(request: Promise<T>): Promise<T | undefined> => request.catch(() => undefined);

/** A chart of one day begins with the trading day when that began earlier: on Mondays with Friday's night. */
function startOf({ range: { from, to } }: KlineSeries, symbol: SessionSymbolInfo | undefined): number {
  const isOneDay = (to - from) * SECOND_MS <= DAY_MS;
  return isOneDay && symbol?.session ? Math.min(from, resolveSymbolTradingRanges(symbol, 1).from) : from;
}

/** Until the first trade of a day the service's last bar still is the one before, which the history has already. */
function isInHistory(history: readonly HistoryBar[], record: DailyOhlcRecord): boolean {
  const last = toHistoryBar(record, 'day');
  const known = history.find(({ time }) => time === last?.time);
  return (
    !!known &&
    (['open', 'high', 'low', 'close', 'volume'] as const).every((field) => known[field] === last?.[field])
  );
}

function withRunningDay(
  history: HistoryBar[],
  record: DailyOhlcRecord | undefined,
  series: KlineSeries,
  hours: TradingHours | null,
  now: Moment,
): HistoryBar[] {
  if (!record || isInHistory(history, record)) return history;
  const tradingDay = dailyBarTradingDay(series, now);
  const opening = hours?.openingOf(compactTradeDay(tradingDay)) ?? 0;
  // The trading system speaks of a day that has yet to open: the bar is of the one before.
  if (now.valueOf() < opening) return mergeCurrentTradingDayBar(history, record, record.trade_date ?? '');
  return mergeCurrentTradingDayBar(history, record, tradingDay, {
    overrideTradeDate: series.hasNightTrading,
  });
}

function volumeOfDay(
  bars: readonly KlineBar[],
  { freq, tradingDay, hideVolume }: KlineSeries,
  from: number,
  hours: TradingHours | null,
): number | undefined {
  const opening = hours?.openingOf(compactTradeDay(tradingDay)) ?? null;
  if (freq === '1D' || hideVolume || opening === null || opening < from * SECOND_MS) return undefined;
  const ofDay = bars.filter(({ timestamp }) => timestamp > opening);
  // Where no bar names its lots, the first quote would put all of the day's into the running one.
  if (ofDay.length > 0 && ofDay.every(({ volume }) => volume === undefined)) return undefined;
  return ofDay.reduce((sum, { volume = 0 }) => sum + volume, 0);
}

/** The bars of a stretch, the running one included. Only a failure of the prices themselves is one. */
export async function loadBars(
  series: KlineSeries,
  { from, to }: ChartRange,
  hours: TradingHours | null,
  now: Moment,
): Promise<KlineHistory> {
  const { ticker, atmvTicker, freq } = series;
  const resolution = getChartResolution(freq);
  const isUpToNow = to >= toSeconds(now.valueOf());
  // By a late clock the newest bars end in the future.
  const end = isUpToNow ? to + toSeconds(LARGEST_LAG_MS) : to;
  const volatilities = atmvTicker
    ? orNone(chartApi.getAtmvHistory(atmvTicker, resolution, from, end))
    : undefined;
  const [prices, lastBar] = await Promise.all([
    chartApi.getKlineHistory(ticker, resolution, from, end),
    freq === '1D' && isUpToNow ? orNone(marketApi.getLastBar(ticker)) : undefined,
  ]);

  const rows = filterFlatKlinePlaceholders(prices?.data ?? []);
  const history = parseHistoryBars(rows, freq === '1D' ? 'day' : 'minute').filter(({ time, volume }) => {
    const seconds = toSeconds(tradeTimeMs(time));
    // Without lots a bar of the future is only filled in.
    return seconds >= from && seconds <= (volume ? end : to);
  });
  const complete = freq === '1D' ? withRunningDay(history, lastBar, series, hours, now) : history;
  const bars = toChartBars(complete, series.hideVolume, freq, hours);
  const filled = volatilities?.then((reply) => {
    const points = readVolatilities(reply?.data);
    const atmvByTime = points.map(
      ({ at, value }) => [alignIntradayTimestamp(at, freq, hours), value] as const,
    );
    addVolatilities(bars, new Map(atmvByTime));
  });
  const isLate = filled && (await Promise.race([filled, patience()])) === 'late';
  const dayVolume = volumeOfDay(bars, series, from, hours);
  return { bars, hours, dayVolume, ...(isLate && { late: filled }) };
}

/** All bars of the series' span up to now. */
export async function loadHistory(
  series: KlineSeries,
  findSymbol: FindSymbol,
  now: Moment = Date.now(),
): Promise<KlineHistory> {
  // The prices don't wait for the rest to succeed.
  const symbol = await orNone(findSymbol(series.ticker));
  const to = Math.max(series.range.to, toSeconds(now.valueOf())) + toSeconds(periodMs(series.freq));
  return loadBars(series, { from: startOf(series, symbol), to }, TradingHours.of(symbol), now);
}
