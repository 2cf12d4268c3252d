import {
  defaultMainSeriesStyleForResolution,
  type LightChartResolution,
  type LightChartSeriesStyle,
} from '@/shared-core/series/light-chart-modes';

const LIGHT_CHART_INDICATORS = ['volatility', 'volume', 'rv', 'skew', 'openInterest'] as const;
export const DEFAULT_ENABLED_INDICATORS: readonly string[] = ['volatility', 'volume'];
export type MainTab = 'chart' | 'chain';

/** The page's own, each once. The volume has no switch and is always there. */
export function sanitizeEnabledIndicators(value: unknown): string[] {
  const enabled: readonly unknown[] = Array.isArray(value) ? value : DEFAULT_ENABLED_INDICATORS;
  return LIGHT_CHART_INDICATORS.filter((key) => key === 'volume' || enabled.includes(key));
}

export type MainSeriesStyles = Readonly<Record<LightChartResolution, LightChartSeriesStyle>>;

export const isSeriesStyle = (value: unknown): value is LightChartSeriesStyle =>
  value === 'baseline' || value === 'candlestick';

export function sanitizeMainSeriesStyleByResolution(value: unknown): MainSeriesStyles {
  const stored = (typeof value === 'object' && value !== null ? value : {}) as Record<string, unknown>;
  const styleOf = (resolution: LightChartResolution) => {
    const style = stored[resolution];
    return isSeriesStyle(style) ? style : defaultMainSeriesStyleForResolution(resolution);
  };
  return { '1': styleOf('1'), '5': styleOf('5'), '1D': styleOf('1D') };
}

export const normalizeMainTabKey = (value: unknown): MainTab => (value === 'chain' ? 'chain' : 'chart');
