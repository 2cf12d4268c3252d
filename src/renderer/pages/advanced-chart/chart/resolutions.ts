import { CHART_FREQS, type ChartFreq } from '@/shared-core/calendar/chart-timeframes';
import { getChartResolution } from '../../../shared/candles/settings/chart-periods';

const ALIASES: Readonly<Record<string, string>> = {
  '1m': '1',
  '5m': '5',
  '15m': '15',
  '30m': '30',
  '1h': '60',
  '1d': '1D',
};

const DEFAULT_FREQ: ChartFreq = '5m';

/** A period as it is stored: "5", "60", "1D". Other spellings are those of other charts. */
export const normalizeResolution = (value: unknown): string => {
  if (typeof value !== 'string') return getChartResolution(DEFAULT_FREQ);
  const text = value.trim();
  return ALIASES[text] ?? text;
};

export const findFreq = (resolution: unknown): ChartFreq | undefined => {
  const wanted = normalizeResolution(resolution);
  return CHART_FREQS.find((freq) => getChartResolution(freq) === wanted);
};

/** Five minutes where the text names no period of the chart. */
export const freqOfResolution = (resolution: unknown): ChartFreq => findFreq(resolution) ?? DEFAULT_FREQ;
