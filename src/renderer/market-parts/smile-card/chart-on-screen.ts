import type { EChartsCoreOption } from 'echarts/core';
import type { ChartDescription } from '../smile/chart-description';

/** A chart that is lower, in pixels, has no room for more than its curves and a few figures at them. */
const LOW = 110;

const hasCurve = ({ series }: ChartDescription) =>
  series.some(({ type, data }) => type === 'line' && data.length > 0);

const hasBar = ({ series }: ChartDescription) =>
  series.some(({ type, data }) => type === 'bar' && data.some((point) => Array.isArray(point) && point[1]));

/** What a chart says instead of a curve. */
export function missingIn(options: ChartDescription): string | null {
  if (hasCurve(options)) return null;
  return hasBar(options) ? '暂无波动率' : '暂无数据';
}

/** Curves stand at the first axis, open interest at the second: without figures the kit would make some up. */
export function toScreenOptions(options: ChartDescription): EChartsCoreOption {
  const { legend, grid } = options;
  const hasFigures = [hasCurve(options), hasBar(options)];
  const yAxis = options.yAxis.map((axis, index) => ({
    ...axis,
    ...(!hasFigures[index] && { show: false }),
    axisLabel: { ...(axis.axisLabel as object), hideOverlap: true },
  }));
  const stepsOf = (splitNumber: number) => yAxis.map(() => ({ splitNumber }));
  return {
    ...options,
    yAxis,
    media: [
      {
        query: { maxHeight: LOW },
        option: { legend: { show: false }, grid: { ...grid, top: 8, bottom: 18 }, yAxis: stepsOf(2) },
      },
      { option: { legend: { show: legend.show ?? true }, grid, yAxis: stepsOf(5) } },
    ],
  };
}
