import {
  buildTrailingMarketCloseTimes,
  DEFAULT_MARKET_CLOSE_HOUR as MARKET_CLOSE_HOUR,
  DEFAULT_MARKET_CLOSE_MINUTE as MARKET_CLOSE_MINUTE,
} from '@/shared-core/calendar/query-windows';
import { type Moment, minuteOfDay, weekdayOf } from '@/shared-core/clock';
import type { InstrumentCard, InstrumentIvRow, InstrumentPriceRow } from './instrument-cards';

export interface ProfitChartPoint {
  time: string;
  totalProfit: number | null;
}

export interface DisplayTimeOptions {
  now?: Moment;
  /** Of the points that are still to come. */
  paddingFrequency: string;
}

function isIntradayBeforeClose(now: Moment): boolean {
  const weekday = weekdayOf(now);
  return weekday !== 0 && weekday !== 6 && minuteOfDay(now) < MARKET_CLOSE_HOUR * 60 + MARKET_CLOSE_MINUTE;
}

/** The chart's times, while the market is open up to today's close. */
export function buildDisplayReferenceTimes(
  points: readonly Pick<ProfitChartPoint, 'time'>[],
  { now = Date.now(), paddingFrequency }: DisplayTimeOptions,
): string[] {
  const times = points.map(({ time }) => time);
  if (!isIntradayBeforeClose(now)) return times;
  return [
    ...times,
    ...buildTrailingMarketCloseTimes({
      times,
      freq: paddingFrequency,
      closeHour: MARKET_CLOSE_HOUR,
      closeMinute: MARKET_CLOSE_MINUTE,
      fillUntilClose: true,
      now,
    }),
  ];
}

/** One entry for each time: the one known, or an empty one. */
function align<T>(
  entries: readonly T[],
  getTime: (entry: T) => string,
  times: readonly string[],
  empty: (time: string) => T,
) {
  const byTime = new Map(entries.map((entry) => [getTime(entry), entry]));
  return times.map((time) => byTime.get(time) ?? empty(time));
}

export function alignInstrumentCardsToReferenceTimes(
  cards: readonly InstrumentCard[],
  times: readonly string[],
): InstrumentCard[] {
  if (times.length === 0) return [...cards];
  return cards.map((card) => ({
    ...card,
    series: align(
      card.series,
      ([time]) => time,
      times,
      (time): InstrumentPriceRow => [time, null, '', null, null, null, null],
    ),
    ivData: align(
      card.ivData,
      ([time]) => time,
      times,
      (time): InstrumentIvRow => [time, null],
    ),
  }));
}

/** The portfolio's chart and its cards on one time axis. */
export function buildSimulatedChartDisplayData<T extends ProfitChartPoint>(
  points: readonly T[],
  cards: readonly InstrumentCard[],
  options: DisplayTimeOptions,
): { portfolioChartData: (T | ProfitChartPoint)[]; instrumentCards: InstrumentCard[] } {
  if (points.length === 0) return { portfolioChartData: [], instrumentCards: [...cards] };
  const times = buildDisplayReferenceTimes(points, options);
  return {
    portfolioChartData: align<T | ProfitChartPoint>(
      points,
      ({ time }) => time,
      times,
      (time) => ({
        time,
        totalProfit: null,
      }),
    ),
    instrumentCards: alignInstrumentCardsToReferenceTimes(cards, times),
  };
}
