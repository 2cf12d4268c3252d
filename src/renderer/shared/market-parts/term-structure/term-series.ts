import { isFiniteNumber } from '@/shared-core/format/numbers';
import {
  type ChartDescription,
  type ChartSeries,
  dashed,
  defaultAxisConfig,
  defaultVolatilityTooltip,
} from '../smile/chart-description';
import { expiriesOf } from '../smile/expiry-data';
import { openInterestRange } from '../smile/open-interest-series';
import { seriesBaseName } from '../smile/strike-open-interest';
import type { TermRecord } from './term-data';

export type TermKind = 'future' | 'atmv' | 'skew';

const TERM_STRUCTURE_LEGEND_DATA = ['ts_tday', 'ts_yday'] as const;
const TERM_STRUCTURE_LEGEND_LABELS: Readonly<Record<string, string>> = {
  ts_tday: '今日',
  ts_yday: '昨日',
  oi_yday: '昨持仓',
  oi_diff: '日增仓',
  atmv_oi_yday_call: '认购持仓',
  atmv_oi_yday_put: '认沽持仓',
};
export const hasLegend = (series: string) => series in TERM_STRUCTURE_LEGEND_LABELS;

const VALUE_NAMES: Readonly<Record<TermKind, string>> = { future: '价格', atmv: '隐波', skew: '偏度' };

const axisIn = (color: string) => ({
  ...defaultAxisConfig,
  nameTextStyle: { ...defaultAxisConfig.nameTextStyle, color },
  axisLabel: { color },
});

export const openInterestAxis = (color: string) => ({
  ...axisIn(color),
  ...openInterestRange({ color }),
  name: '持仓量',
  nameGap: 8,
  nameTextStyle: { ...defaultAxisConfig.nameTextStyle, color, align: 'left' },
});

/** A value per month against the days left, without its data. */
export function createTermStructureOptions(
  type: TermKind,
  axisColor = 'var(--zent-chart-axis)',
): ChartDescription {
  const axis = axisIn(axisColor);
  return {
    animation: false,
    tooltip: { ...defaultVolatilityTooltip },
    legend: {
      type: 'scroll',
      pageIconSize: 8,
      pageIconColor: axisColor,
      pageIconInactiveColor: 'var(--border)',
      pageTextStyle: { fontSize: 11, color: axisColor },
      show: true,
      top: 0,
      left: 'center',
      itemWidth: 12,
      itemHeight: 8,
      itemGap: 10,
      textStyle: { fontSize: 11, color: axisColor },
      formatter: (name: string) => TERM_STRUCTURE_LEGEND_LABELS[seriesBaseName(name)] ?? name,
      data: TERM_STRUCTURE_LEGEND_DATA,
      selected: { ts_tday: true, ts_yday: true },
    },
    // A legend as wide as the chart leaves no room beside it for the axes' names: they stand below it.
    grid: { left: 34, right: type === 'future' ? 34 : 18, top: 44, bottom: 22 },
    xAxis: {
      ...axis,
      axisLine: { show: true, onZero: false, lineStyle: { color: axisColor } },
      splitNumber: 4,
      name: '(到期天数)',
      nameLocation: 'end',
      nameTextStyle: { ...axis.nameTextStyle, align: 'right', verticalAlign: 'top', padding: [8, 0, 0, 0] },
      // The axis ends between two steps, where its name stands.
      axisLabel: {
        color: axisColor,
        margin: 8,
        showMaxLabel: false,
        hideOverlap: true,
        formatter: (value: number) => String(Math.round(value)),
      },
    },
    yAxis: [
      { ...axis, scale: true, name: VALUE_NAMES[type], nameGap: 8 },
      ...(type === 'future' ? [openInterestAxis(axisColor)] : []),
    ],
    series: [],
  };
}

/** The month stands third in each point: tips and clicks find it there. */
export function createLineData(
  name: string,
  color: string,
  data: TermRecord,
  symbolSize: number,
  lineType: 'solid' | readonly number[] = 'solid',
): ChartSeries {
  return {
    name,
    type: 'line',
    smooth: 0.25,
    showAllSymbol: true,
    symbolSize,
    itemStyle: { color },
    lineStyle: { width: 2, color, ...(lineType === 'solid' ? { type: 'solid' } : dashed(lineType)) },
    data: expiriesOf(data).flatMap(([expiry, [x, value]]) =>
      isFiniteNumber(x) && isFiniteNumber(value) ? [[x, value, expiry]] : [],
    ),
  };
}
