import type { EChartsCoreOption } from 'echarts/core';
import type { ChartDescription } from '../smile/chart-description';
import { readStrikePoint } from '../smile/strike-open-interest';

/** Charts of at most these pixels have no room for more than their curves and a few figures at them. */
const LOW = 100;
const NARROW = 180;

const hasCurve = ({ series }: ChartDescription) =>
  series.some(({ type, data }) => type === 'line' && data.length > 0);

const hasBar = ({ series }: ChartDescription) =>
  series.some(({ type, data }) => type === 'bar' && data.some((point) => readStrikePoint(point)?.[1]));

/** What a chart says instead of a curve. */
export function missingIn(options: ChartDescription): string | null {
  if (hasCurve(options)) return null;
  return hasBar(options) ? '暂无波动率' : '暂无数据';
}

/** Curves stand at the first axis, open interest at the second: without figures the kit would make some up. */
export function toScreenOptions(options: ChartDescription): EChartsCoreOption {
  const { legend, grid, xAxis } = options;
  const hasFigures = [hasCurve(options), hasBar(options)];
  const yAxis = options.yAxis.map((axis, index) => ({
    ...axis,
    ...(!hasFigures[index] && { show: false }),
    axisLabel: { ...(axis.axisLabel as object), hideOverlap: true },
  }));
  // Each is whole: the kit lays one over what the last one has left.
  const within = (isLow: boolean, isNarrow: boolean) => ({
    legend: { show: !isLow && (legend.show ?? true) },
    grid: { ...grid, ...(isLow && { top: 8, bottom: 18 }), ...(isNarrow && { left: 24, right: 8 }) },
    xAxis: { name: isNarrow ? '' : (xAxis.name ?? '') },
    yAxis: yAxis.map((_, index) => ({
      splitNumber: isLow ? 2 : 5,
      axisLabel: { show: !isNarrow || index === 0 },
    })),
  });
  return {
    ...options,
    yAxis,
    media: [
      { query: { maxHeight: LOW, maxWidth: NARROW }, option: within(true, true) },
      { query: { maxHeight: LOW, minWidth: NARROW + 1 }, option: within(true, false) },
      { query: { minHeight: LOW + 1, maxWidth: NARROW }, option: within(false, true) },
      { option: within(false, false) },
    ],
  };
}
