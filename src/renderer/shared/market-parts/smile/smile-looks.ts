/** Small for cards, or large with the market's own volatilities. */
export type SmileChartType = 'simple' | 'full';

export const TODAY_VOLATILITY = '今日波动率';
export const YESTERDAY_VOLATILITY = '昨日波动率';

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

/** `mostStrikes`: as many as have room for a label. */
export const SMILE_LOOKS = {
  simple: {
    labels: VOLATILITY_CHART_LEGEND_LABELS_SIMPLE,
    legend: { top: 0, itemWidth: 10, itemHeight: 7, itemGap: 8 },
    legendSize: 10,
    grid: { top: 22, left: 28, right: 36, bottom: 22 },
    symbolSize: 5,
    axisNames: ['', ''],
    axisSize: { fontSize: 10 },
    mostStrikes: 6,
  },
  full: {
    labels: VOLATILITY_CHART_LEGEND_LABELS_FULL,
    legend: { bottom: 0, itemWidth: 14, itemHeight: 8, itemGap: 12 },
    legendSize: 11,
    grid: { top: 12, left: 34, right: 60, bottom: 48 },
    symbolSize: 9,
    axisNames: ['隐波', '持仓量'],
    axisSize: {},
    mostStrikes: 12,
  },
} as const;
