import { formatTime, type Moment, parseTime, TIME_FORMATS } from '../clock';

/** Times of chart and profit series: "YYYY-MM-DD HH:mm:ss". They sort in time order as texts. */
export const TIME_SERIES_SECOND_FORMAT = TIME_FORMATS.SECOND;

export function parseSeriesTime(text: string): number | null {
  return parseTime(text);
}

export function formatSeriesTime(time: Moment): string {
  return formatTime(time);
}

/** "5m" → 5 */
export function getFrequencyMinutes(frequency: string | null | undefined): number | null {
  const match = /^(\d+)m$/.exec(frequency ?? '');
  const minutes = Number(match?.[1] ?? 0);
  return minutes > 0 ? minutes : null;
}
