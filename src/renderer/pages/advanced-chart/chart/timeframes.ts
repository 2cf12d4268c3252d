import { periodMs } from '@/shared-core/calendar/bar-times';
import { CHART_FREQS, type ChartFreq } from '@/shared-core/calendar/chart-timeframes';
import type { TradingHours } from '@/shared-core/calendar/trading-hours';
import { DAY_MS } from '@/shared-core/clock';

/** How much of its history a chart shows at once, in calendar days. */
export const TIMEFRAMES = [
  { id: '1D', label: '1日', days: 1 },
  { id: '3D', label: '3日', days: 3 },
  { id: '1W', label: '1周', days: 7 },
  { id: '2W', label: '2周', days: 14 },
  { id: '1M', label: '1月', days: 30 },
  { id: '3M', label: '3月', days: 91 },
  { id: '1Y', label: '1年', days: 365 },
] as const;

export type Timeframe = (typeof TIMEFRAMES)[number]['id'];

const TIMEFRAME_BY_FREQ: Readonly<Record<ChartFreq, Timeframe>> = {
  '1m': '3D',
  '5m': '3D',
  '15m': '1W',
  '30m': '2W',
  '1h': '1M',
  '1D': '3M',
};

/** What a chart opens with. */
export const getTimeframeByFreq = (freq: ChartFreq): Timeframe => TIMEFRAME_BY_FREQ[freq];

export const daysOfTimeframe = (timeframe: Timeframe): number =>
  TIMEFRAMES.find(({ id }) => id === timeframe)?.days ?? 1;

/**
 * The period in which a chart has room for so many bars as the days up to a moment have: the present one, else the
 * shortest of the longer ones. Daily bars are the fewest there are.
 */
export function freqWithRoom(
  freq: ChartFreq,
  room: number,
  { days, end, hours }: { days: number; end: number; hours: TradingHours },
): ChartFreq {
  const start = end - days * DAY_MS;
  // Without weekends; they may begin in the middle of a trading day.
  const tradingDays = days - 2 * Math.floor(days / 7) + 1;
  const sessions = hours.latestDaysAt(end, tradingDays).flatMap((day) => hours.sessionsOf(day));
  const hasRoom = (one: ChartFreq) => {
    const count = sessions.reduce((sum, session) => {
      const traded = Math.min(session.end, end) - Math.max(session.start, start);
      return sum + Math.max(0, Math.ceil(traded / periodMs(one)));
    }, 0);
    return count <= room;
  };
  return CHART_FREQS.slice(CHART_FREQS.indexOf(freq)).find((one) => one === '1D' || hasRoom(one)) ?? freq;
}
