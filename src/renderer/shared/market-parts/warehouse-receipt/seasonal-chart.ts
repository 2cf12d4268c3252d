import {
  formatWarehouseReceiptNumber,
  parseWarehouseReceiptNumericSeries,
  type WarehouseReceiptRecord,
} from './receipt-record';

/** Turning the hue by it keeps neighbours apart, however many there are. */
const GOLDEN_ANGLE = 137.508;

/** By year. */
export type SeasonalChartConfig = Readonly<Record<string, { color: string; label: string }>>;

function buildDynamicSeriesColor(index: number): string {
  const hue = (index * GOLDEN_ANGLE + 18) % 360;
  return `hsl(${hue.toFixed(1)} 72% ${48 + 6 * (index % 3)}%)`;
}

/** The newest year has a colour of its own. */
export const buildSeasonalChartConfig = (visibleYears: readonly number[]): SeasonalChartConfig =>
  Object.fromEntries(
    visibleYears.map((year, index) => [
      String(year),
      {
        color: index === 0 ? 'var(--receipts-this-year)' : buildDynamicSeriesColor(index - 1),
        label: String(year),
      },
    ]),
  );

const MOST_LABELS = 12;

/** How many labels are left out between two that are shown. */
export const resolveXAxisInterval = (count: number): number =>
  count <= MOST_LABELS ? 0 : Math.max(1, Math.ceil(count / MOST_LABELS) - 1);

export interface SeasonalChartInput {
  data: WarehouseReceiptRecord;
  /** In the order of drawing. */
  years: readonly number[];
  /** Its line is drawn boldly. */
  latestYear: number | undefined;
  chartConfig: SeasonalChartConfig;
  /** Only their lines are there at first; all without it. */
  defaultSelectedYears?: readonly number[];
  /** A row of years above the plot that switches their lines. */
  showYearKey?: boolean;
}

/** The year's days from left to right, with a line for every year. */
export function describeSeasonalChart(input: SeasonalChartInput) {
  const { data, years, latestYear, chartConfig, defaultSelectedYears, showYearKey = false } = input;
  const labels = data.dataCategory ?? [];
  if (labels.length === 0 || years.length === 0) return null;
  const isOn = (year: number) => defaultSelectedYears?.includes(year) ?? true;
  const color = 'var(--zent-chart-axis)';
  return {
    animation: false,
    ...(showYearKey && {
      legend: {
        top: 8,
        data: years.map(String),
        selected: Object.fromEntries(years.map((year) => [year, isOn(year)])),
        inactiveColor: 'var(--zent-text-disabled)',
        textStyle: { color: 'var(--foreground)' },
      },
    }),
    grid: { left: 30, right: 70, bottom: 8, top: showYearKey ? 56 : 12, containLabel: false },
    tooltip: { trigger: 'axis', valueFormatter: formatWarehouseReceiptNumber },
    xAxis: {
      type: 'category',
      data: labels,
      boundaryGap: false,
      axisLine: { lineStyle: { color } },
      axisLabel: {
        color,
        fontSize: 10,
        rotate: 0,
        hideOverlap: true,
        interval: resolveXAxisInterval(labels.length),
      },
    },
    yAxis: {
      type: 'value',
      position: 'right',
      name: '数量',
      min: 0,
      nameTextStyle: { color, fontSize: 11 },
      axisLabel: { color, fontSize: 11 },
      splitLine: { lineStyle: { color, type: 'dashed', opacity: 0.3 } },
    },
    series: years.map((year) => {
      const isLatest = year === latestYear;
      return {
        name: String(year),
        type: 'line',
        connectNulls: true,
        smooth: false,
        showSymbol: false,
        data: parseWarehouseReceiptNumericSeries(data[`year${year}`]),
        itemStyle: { color: chartConfig[year]?.color },
        lineStyle: {
          color: chartConfig[year]?.color,
          width: isLatest ? 3.2 : 1.8,
          opacity: isLatest ? 1 : 0.72,
        },
        emphasis: { disabled: true },
      };
    }),
  };
}
