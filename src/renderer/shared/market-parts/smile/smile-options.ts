import {
  type ChartDescription,
  type ChartSeries,
  dashed,
  defaultAxisConfig,
  defaultVolatilityTooltip,
} from './chart-description';
import { createStrikeOpenInterestBarSeries, openInterestRange } from './open-interest-series';
import { SMILE_LOOKS, type SmileChartType, TODAY_VOLATILITY, YESTERDAY_VOLATILITY } from './smile-looks';
import { seriesBaseName } from './strike-open-interest';

export interface SmileColors {
  axisColor?: string;
  futureColor?: string;
  ivColor?: string;
  textColor?: string;
}

const VOLATILITY_YESTERDAY_LINE_DASH = [1.5, 1.5] as const;
export const FORWARD_LINE_DASH = [4, 2] as const;

const VOLATILITY_CHART_LEGEND_DATA = [
  'strike_oid_c',
  'strike_oid_p',
  TODAY_VOLATILITY,
  YESTERDAY_VOLATILITY,
] as const;

/** Lines across the plot, which get their places from the month's data. */
export const forwardLines = (futureColor: string) => [
  { name: 'today_forward', lineStyle: { type: 'solid', width: 2, color: futureColor } },
  {
    name: 'yesterday_forward',
    lineStyle: {
      ...dashed(FORWARD_LINE_DASH),
      width: 1,
      color: 'var(--smile-forward-yesterday)',
      opacity: 0.5,
    },
  },
];

/** The smile of one month, without its data. */
export function createVolatilityChartOptions({
  chartType = 'full',
  colors = {},
  expiry,
}: {
  chartType?: SmileChartType;
  colors?: SmileColors;
  expiry: string;
}): ChartDescription {
  const look = SMILE_LOOKS[chartType];
  const axisColor = colors.axisColor ?? 'var(--zent-chart-axis)';
  const ivColor = colors.ivColor ?? 'var(--zent-purple)';
  const entries = VOLATILITY_CHART_LEGEND_DATA.map((name) =>
    name.startsWith('strike_') ? `${name}@${expiry}` : name,
  );
  const axisLabel = { color: axisColor, ...look.axisSize };
  const nameTextStyle = { ...defaultAxisConfig.nameTextStyle, color: axisColor };
  const line = (name: string, style: object): ChartSeries => ({
    name,
    type: 'line',
    yAxisIndex: 0,
    smooth: 0.25,
    showAllSymbol: true,
    symbolSize: look.symbolSize,
    data: [],
    ...style,
  });

  return {
    animation: false,
    legend: {
      show: true,
      left: 'center',
      ...look.legend,
      textStyle: { fontSize: look.legendSize, color: colors.textColor ?? 'var(--foreground)' },
      formatter: (name: string) => look.labels[seriesBaseName(name)] ?? name,
      data: entries,
      selected: Object.fromEntries(entries.map((name) => [name, true])),
    },
    grid: { ...look.grid },
    tooltip: { ...defaultVolatilityTooltip },
    xAxis: {
      ...defaultAxisConfig,
      min: 'dataMin',
      max: 'dataMax',
      axisLabel: { color: axisColor, hideOverlap: true, formatter: (strike: number) => String(strike) },
    },
    yAxis: [
      {
        ...defaultAxisConfig,
        scale: true,
        name: look.axisNames[0],
        nameTextStyle,
        // The ends of the axis lie between whole numbers, and would repeat their neighbours.
        minInterval: 1,
        axisLabel: {
          ...axisLabel,
          showMinLabel: false,
          showMaxLabel: false,
          formatter: (value: number) => `${Math.round(value)}%`,
        },
      },
      { ...defaultAxisConfig, name: look.axisNames[1], nameTextStyle, ...openInterestRange(axisLabel) },
    ],
    series: [
      line(TODAY_VOLATILITY, {
        symbol: 'emptyCircle',
        lineStyle: { width: 2.2, color: ivColor },
        itemStyle: { color: ivColor },
        markLine: {
          symbol: 'none',
          label: { show: false },
          precision: 4,
          data: forwardLines(colors.futureColor ?? 'var(--zent-future)'),
        },
      }),
      line(YESTERDAY_VOLATILITY, {
        symbol: 'circle',
        lineStyle: { ...dashed(VOLATILITY_YESTERDAY_LINE_DASH), width: 1.5, color: 'var(--smile-yesterday)' },
        itemStyle: { color: 'var(--smile-yesterday)' },
      }),
      ...createStrikeOpenInterestBarSeries({}, { nameSuffix: expiry }),
    ],
  };
}
