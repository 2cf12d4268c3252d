import type { EChartsCoreOption } from 'echarts/core';
import type { TimeRange } from '@/shared-core/calendar/query-windows';
import type { Currency } from '@/shared-core/format/currency';
import { formatNumber } from '@/shared-core/format/numbers';
import { describeTimeAxis } from '../../../shared/market-parts/series/time-axis';

/** One time axis under the other, through all charts of trades. */
export const PLOT_MARGINS = { left: 72, right: 52 };

const DASHES = [4, 4];
const REDRAWN_ALONE = { zlevel: 1 };

/** How many names are left out between two on the time axis of so many points. */
export function resolveAutoXAxisInterval(count: number): number {
  const [, interval] = INTERVALS.find(([most]) => count <= most) ?? [];
  return interval ?? Math.floor(count / 6) - 1;
}

const INTERVALS = [
  [6, 0],
  [12, 1],
  [24, 3],
  [48, 7],
] as const;

interface TimeChart {
  times: readonly string[];
  currency: Currency;
  timeRange: TimeRange;
  /** Where neither won nor lost is. */
  base: { value: number; label?: string };
  series: readonly object[];
  /** What stands beside the pointer; nothing hides it. */
  describe: (index: number) => string;
}

/** Money over time. */
export const describeTimeChart = ({
  times,
  currency,
  timeRange,
  base,
  series,
  describe,
}: TimeChart): EChartsCoreOption => ({
  grid: { ...PLOT_MARGINS, top: 10, bottom: 24 },
  tooltip: {
    trigger: 'axis',
    axisPointer: { type: 'line', lineStyle: { type: DASHES, opacity: 0.6 } },
    formatter: (items: readonly { dataIndex: number }[]) => describe(items[0]?.dataIndex ?? -1),
  },
  // The times stay at the bottom, also below a loss.
  xAxis: { ...describeTimeAxis(times, timeRange), axisLine: { onZero: false } },
  yAxis: {
    type: 'value',
    scale: true,
    axisLabel: { formatter: (value: number) => `${formatNumber(value, 0)}${currency.narrowSign}` },
    minInterval: 1,
    splitLine: { lineStyle: { type: DASHES } },
  },
  series: [
    ...series,
    {
      type: 'line',
      data: [],
      markLine: {
        silent: true,
        animation: false,
        symbol: 'none',
        lineStyle: { color: 'var(--zent-chart-axis)', type: DASHES, width: 1 },
        label: { show: false },
        data: [
          {
            yAxis: base.value,
            ...(base.label && {
              label: {
                show: true,
                formatter: base.label,
                position: 'insideStartTop',
                color: 'var(--muted-foreground)',
                fontSize: 11,
              },
            }),
          },
        ],
      },
    },
  ],
});

/** A curve that steps over times without a value. */
export const curveOf = (values: readonly (number | null)[], styles: object, growsMs: number) => ({
  type: 'line',
  smooth: 0.3,
  smoothMonotone: 'x',
  showSymbol: false,
  symbol: 'none',
  connectNulls: true,
  animationDuration: growsMs,
  animationEasing: 'cubicOut',
  data: values.map((value) => value ?? '-'),
  ...styles,
});

/** Marks where a curve stands now; still for those who want less movement. */
export const endMarkOf = (index: number, value: number, color: string, isStill: boolean) => ({
  type: isStill ? 'scatter' : 'effectScatter',
  ...REDRAWN_ALONE,
  silent: true,
  clip: false,
  symbolSize: 6,
  itemStyle: { color },
  rippleEffect: { period: 2.4, scale: 3.6, brushType: 'stroke', number: 1 },
  data: [[index, value]],
});
