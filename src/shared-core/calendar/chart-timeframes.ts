export const CHART_WINDOWS = ['1D', '1W', '1M', '3M', 'YTD', '1Y'] as const;
export type ChartWindow = (typeof CHART_WINDOWS)[number];

export const CHART_FREQS = ['1m', '5m', '15m', '30m', '1h', '1D'] as const;
export type ChartFreq = (typeof CHART_FREQS)[number];

export const CHART_FREQ_PERIOD: Readonly<
  Record<ChartFreq, { readonly type: 'minute' | 'day'; readonly span: number }>
> = {
  '1m': { type: 'minute', span: 1 },
  '5m': { type: 'minute', span: 5 },
  '15m': { type: 'minute', span: 15 },
  '30m': { type: 'minute', span: 30 },
  '1h': { type: 'minute', span: 60 },
  '1D': { type: 'day', span: 1 },
};

const CHART_MODES = ['candlestick', 'baseline', 'line', 'bar'] as const;
export type ChartMode = (typeof CHART_MODES)[number];

export const CHART_WINDOW_FREQS: Readonly<Record<ChartWindow, readonly ChartFreq[]>> = {
  '1D': ['1m'],
  '1W': CHART_FREQS,
  '1M': ['15m', '30m', '1h', '1D'],
  '3M': ['1h', '1D'],
  YTD: ['1D'],
  '1Y': ['1D'],
};

export const CHART_WINDOW_LABELS: Readonly<Record<ChartWindow, string>> = {
  '1D': '1日',
  '1W': '1周',
  '1M': '1月',
  '3M': '3月',
  YTD: '今年',
  '1Y': '1年',
};

export const CHART_FREQ_LABELS: Readonly<Record<ChartFreq, string>> = {
  '1m': '1分钟',
  '5m': '5分钟',
  '15m': '15分钟',
  '30m': '30分钟',
  '1h': '1小时',
  '1D': '1日',
};

const isOneOf =
  <T extends string>(values: readonly T[]) =>
  (value: unknown): value is T =>
    (values as readonly unknown[]).includes(value);

export const isChartWindow = isOneOf(CHART_WINDOWS);
export const isChartFreq = isOneOf(CHART_FREQS);
export const isChartMode = isOneOf(CHART_MODES);

export function orderFavoriteChartFreqs(freqs: readonly unknown[]): ChartFreq[] {
  return CHART_FREQS.filter((freq) => freqs.includes(freq));
}
