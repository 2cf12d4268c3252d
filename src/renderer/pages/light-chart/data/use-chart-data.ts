import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useMemo, useState, useSyncExternalStore } from 'react';
import { tradingViewQueries } from '@/http/charts/trading-view-queries';
import { periodMs } from '@/shared-core/calendar/bar-times';
import { parseSessionConfig } from '@/shared-core/calendar/session-config';
import type { HolidaySet, SessionConfig } from '@/shared-core/calendar/session-types';
import { resolveSymbolTradingRanges, type SessionSymbolInfo } from '@/shared-core/calendar/symbol-window';
import { TradingHours } from '@/shared-core/calendar/trading-hours';
import { type Moment, SECOND_MS } from '@/shared-core/clock';
import type { LightChartResolution } from '@/shared-core/series/light-chart-modes';
import { useRealtimeContext } from '@/shared-realtime/realtime-context';
import { BarsFeed, type BarsRequest, type BarsState } from '../../../shared/candles/loader/bars-feed';
import { loadWindow, seriesOf } from '../../../shared/candles/loader/month-bars';
import { ServiceQuotes } from '../../../shared/candles/loader/service-quotes';
import { onTradingDayStart } from '../../../shared/market-parts/refresh/trading-day-start';
import { chartStore, type LightChartSymbol } from '../page-contract';
import { axisTimes, dayCloses, SHOWN_DAYS } from './chart-axis';
import { VolatilityFeed } from './volatility-feed';

/** When the product trades, read from its description. */
interface Sessions {
  readonly hours: TradingHours;
  readonly config: SessionConfig;
  readonly holidays: HolidaySet;
}

export interface ChartData {
  readonly feed: BarsFeed;
  readonly state: BarsState;
  /** Null until they are known. */
  readonly sessions: Sessions | null;
  /** Every time at which there can be a bar; empty until then. */
  readonly times: readonly number[];
  /** Where one trading day of minutes ends and the next begins. */
  readonly closes: readonly number[];
}

function readSessions(info: SessionSymbolInfo | undefined): Sessions | null {
  const hours = TradingHours.of(info);
  if (!hours) return null;
  const holidays = new Set((info?.session_holidays ?? '').split(',').filter(Boolean));
  return { hours, holidays, config: parseSessionConfig(info?.session ?? '') };
}

const NO_TIMES: readonly number[] = [];

/** A contract whose description doesn't come fails, and can be tried again; one without sessions shows as many days. */
function windowStart(mode: LightChartResolution, info: SessionSymbolInfo | undefined, now: Moment): number {
  const hours = TradingHours.of(info);
  if (info && !hours) return resolveSymbolTradingRanges(info, SHOWN_DAYS[mode]).from;
  const [first = ''] = hours?.latestDaysAt(now, SHOWN_DAYS[mode]) ?? [];
  const opening = hours?.openingOf(first);
  if (!opening) throw new Error('Sessions unknown');
  return opening / SECOND_MS;
}

/** The time at which a trading day has begun last for some product. */
function useTradingDayStart(): number {
  const [start, setStart] = useState(() => Date.now());
  useEffect(() => onTradingDayStart(() => setStart(Date.now())), []);
  return start;
}

/** Bars and volatilities of one month in one mode, for as long as it is shown. Another one needs another component. */
export function useChartData(symbol: LightChartSymbol, mode: LightChartResolution): ChartData {
  const queries = useQueryClient();
  const realtime = useRealtimeContext();
  const series = useMemo(() => seriesOf(symbol, mode === '1D' ? '1D' : '1m'), [symbol, mode]);
  const { data: info } = useQuery(tradingViewQueries.symbol(series.ticker));
  const sessions = useMemo(() => readSessions(info), [info]);
  const hours = sessions?.hours;
  const dayStart = useTradingDayStart();

  const closes = useMemo(
    () => (hours && mode !== '1D' ? dayCloses(hours, mode, dayStart) : NO_TIMES),
    [hours, mode, dayStart],
  );

  const [feed] = useState(() => {
    const market = new ServiceQuotes(realtime);
    return new BarsFeed({ realtime, market, onLinked: realtime.onLinked, showsEmptyDays: mode !== '1D' });
  });
  useEffect(() => feed.start(), [feed]);
  useEffect(() => {
    const start = (description: SessionSymbolInfo | undefined, now: number) =>
      windowStart(mode, description, now);
    // The volatilities come by themselves, also for minutes without a trade.
    const prices = { ...series, symbolId: '', atmvTicker: '' };
    const request: BarsRequest = {
      series: prices,
      window: mode,
      load: (since) => loadWindow(queries, prices, start, since),
    };
    feed.setLive(true);
    feed.show(request);
  }, [feed, queries, series, mode]);

  const state = useSyncExternalStore(feed.subscribe, feed.getState);
  // Without the sessions only the bars tell when there are some.
  const ownTimes = !hours && info ? state.bars : undefined;
  const times = useMemo(() => {
    if (hours) return axisTimes(hours, mode, dayStart);
    return ownTimes?.map(({ time }) => time) ?? NO_TIMES;
  }, [hours, mode, dayStart, ownTimes]);
  const [first] = times;
  useEffect(() => {
    const { resetIndicatorCache, updateIndicatorCache } = chartStore.getState();
    if (!sessions || first === undefined) return;
    const request = {
      series,
      hours: sessions.hours,
      from: first - periodMs(series.freq),
      sessions: sessions.config,
    };
    const stop = new VolatilityFeed(request, realtime, updateIndicatorCache).start();
    return () => {
      stop();
      resetIndicatorCache();
    };
  }, [realtime, series, sessions, first]);

  return { feed, state, sessions, times, closes };
}
