import type { ChartFreq } from '@/shared-core/calendar/chart-timeframes';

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
