/*
 * Describes the smile chart of a month before any figures are known: two volatility lines on the
 * first y axis, bars of open interest, a legend and the lines of the forwards. The looks of the
 * small and the large chart come from one table, and colours that are not given fall back to style
 * variables. Names tie the parts together, since the legend finds its series by them and the code
 * that adds the data does so too. Bars and their legend entries therefore carry the same month
 * suffix.
 */
import {
  type ChartDescription,
  type ChartSeries,
  dashed,
  defaultAxisConfig,
  defaultVolatilityTooltip,
} from './chart-description';
import { createStrikeOpenInterestBarSeries, openInterestRange } from './open-interest-series';
import { seriesBaseName } from './strike-open-interest';

/** Small for cards, or large with the market's own volatilities. */
export type SmileChartType = 'simple' | 'full';

/**
 * A colour left out falls back to a style variable where it is used.
 */
export interface SmileColors {
  axisColor?: string;
  futureColor?: string;
  ivColor?: string;
  textColor?: string;
}

/**
 * This name and the next are shown nowhere as they stand: they are keys by which the legend labels
 * are looked up and the lines filled, so the two must differ.
 */
export const TODAY_VOLATILITY = '今日波动率';
export const YESTERDAY_VOLATILITY = '昨日波动率';

const VOLATILITY_YESTERDAY_LINE_DASH = [1.5, 1.5] as const;
export const FORWARD_LINE_DASH = [4, 2] as const;

/**
 * In the order of the legend. The two strike entries are base names, and get the month added
 * before they are used.
 */
const VOLATILITY_CHART_LEGEND_DATA = [
  'strike_oid_c',
  'strike_oid_p',
  TODAY_VOLATILITY,
  YESTERDAY_VOLATILITY,
] as const;

/**
 * Keyed by the base name of a series, without its month.
 */
type LegendLabels = Readonly<Record<string, string>>;

const VOLATILITY_CHART_LEGEND_LABELS_FULL: LegendLabels = {
  strike_oid_c: '认购持仓',
  strike_oid_p: '认沽持仓',
  [TODAY_VOLATILITY]: '今日隐波',
  [YESTERDAY_VOLATILITY]: '昨日隐波',
};
const VOLATILITY_CHART_LEGEND_LABELS_SIMPLE: LegendLabels = {
  strike_oid_c: '认购',
  strike_oid_p: '认沽',
  [TODAY_VOLATILITY]: '今日',
  [YESTERDAY_VOLATILITY]: '昨日',
};

/**
 * All that differs between the two chart types. The grid's margins belong to the legend's place:
 * the simple chart has it at the top, the full one at the bottom, where 48 is kept free for it and
 * the strike labels.
 */
const LOOKS = {
  simple: {
    labels: VOLATILITY_CHART_LEGEND_LABELS_SIMPLE,
    legend: { top: 0, itemWidth: 10, itemHeight: 7, itemGap: 8 },
    legendSize: 10,
    grid: { top: 22, left: 28, right: 36, bottom: 22 },
    symbolSize: 5,
    axisNames: ['', ''],
    axisSize: { fontSize: 10 },
  },
  full: {
    labels: VOLATILITY_CHART_LEGEND_LABELS_FULL,
    legend: { bottom: 0, itemWidth: 14, itemHeight: 8, itemGap: 12 },
    legendSize: 11,
    grid: { top: 12, left: 34, right: 60, bottom: 48 },
    symbolSize: 9,
    axisNames: ['隐波', '持仓量'],
    axisSize: {},
  },
} as const;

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
  /**
   * Becomes the suffix of the bars and of their legend entries.
   */
  expiry: string;
}): ChartDescription {
  const look = LOOKS[chartType];
  const axisColor = colors.axisColor ?? 'var(--zent-chart-axis)';
  const ivColor = colors.ivColor ?? 'var(--zent-purple)';
  // ECharts joins a legend entry to a series by its exact name, so this has to yield the same text
  // as the nameSuffix given to the bars below: strike_oid_c, an @ and the month.
  const entries = VOLATILITY_CHART_LEGEND_DATA.map((name) =>
    name.startsWith('strike_') ? `${name}@${expiry}` : name,
  );
  const axisLabel = { color: axisColor, ...look.axisSize };
  const nameTextStyle = { ...defaultAxisConfig.nameTextStyle, color: axisColor };
  // The style is spread last and so may override the shared settings. The data stays empty until
  // the month's points are put in.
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
      // The month is cut off before the lookup, as the labels know base names only; a name without
      // a label is shown as it is.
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
          ...{ ...axisLabel, showMinLabel: false, showMaxLabel: false },
          // Labels are whole percents, which is why the steps must not be smaller than 1: ticks at
          // 12.2 and 12.4 would both read 12%. An axis that starts at 11.3 would likewise show 11%
          // at its end.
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
