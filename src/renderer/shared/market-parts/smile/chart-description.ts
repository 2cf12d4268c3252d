/** What the chart kit draws, as far as the volatility charts read it again. */
export interface ChartSeries {
  readonly name: string;
  readonly type: 'line' | 'bar' | 'scatter';
  readonly data: readonly unknown[];
  readonly [field: string]: unknown;
}

interface ChartAxis {
  readonly min?: number | string | ((range: { min: number; max: number }) => number);
  readonly max?: number | string;
  readonly [field: string]: unknown;
}

interface ChartLegend {
  readonly data: readonly (string | { readonly name: string; readonly [field: string]: unknown })[];
  readonly selected: Readonly<Record<string, boolean>>;
  readonly [field: string]: unknown;
}

export interface ChartDescription {
  readonly animation: boolean;
  readonly legend: ChartLegend;
  readonly grid: Readonly<Record<string, unknown>>;
  readonly tooltip: Readonly<Record<string, unknown>>;
  readonly xAxis: ChartAxis;
  readonly yAxis: readonly ChartAxis[];
  readonly series: readonly ChartSeries[];
}

/** The item under the pointer, as the kit hands it to a tip. */
export interface HoveredItem {
  readonly seriesName?: string;
  /** "markLine" for a line across the plot, which also carries its series' name. */
  readonly componentType?: string;
  readonly name?: string;
  readonly value?: unknown;
}

/** Tips may reach beyond their chart, which is often small. */
export const defaultVolatilityTooltip = {
  trigger: 'item',
  renderMode: 'html',
  appendTo: 'body',
  confine: false,
} as const;

export const defaultAxisConfig = {
  type: 'value',
  axisTick: { show: false },
  axisLine: { show: false },
  splitLine: { show: false },
  nameTextStyle: { fontSize: 11, color: 'var(--zent-chart-axis)' },
} as const;

/** A line's pattern of dashes and gaps, from the beginning of a dash. */
export const dashed = (pattern: readonly number[]) => ({ type: [...pattern], dashOffset: 0 });

/** A glowing point above all that is drawn. */
export const createHighlightPointSeries = (
  name: string,
  data: readonly unknown[],
  pointColor: string,
): ChartSeries => ({
  name,
  type: 'scatter',
  z: 10,
  symbol: 'circle',
  symbolSize: 10,
  itemStyle: { color: pointColor, shadowColor: pointColor, shadowBlur: 10 },
  emphasis: { scale: false },
  animation: true,
  animationDelay: 0,
  animationDuration: 1000,
  animationEasing: 'sinusoidalInOut',
  data,
});
