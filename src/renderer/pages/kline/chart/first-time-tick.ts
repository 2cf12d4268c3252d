import type { AxisTick } from '@/charts/candlestick/axis/axis-contract';
import type { ChartImp } from '@/charts/candlestick/chart';
import { fontOf } from '@/charts/candlestick/utils/fonts';
import { textWidth } from '@/charts/surface/text-width';

/** Labels nearer to the first bar's than the clearance make room for it. */
export const includeFirstTimeTick = (
  ticks: readonly AxisTick[],
  first: AxisTick,
  clearance: number,
): AxisTick[] => [first, ...ticks.filter(({ coord }) => coord - first.coord >= clearance)];

/**
 * Says on the time axis when the bars begin, while the first of them is in sight. Nothing stands right of the last
 * bar: the axis knows no breaks, so that its times there would be those of a closed market.
 */
export function withFirstBarTime(
  chart: ChartImp,
  allTicks: AxisTick[],
  axisWidth: number,
  isDaily: boolean,
): AxisTick[] {
  const bars = chart.getDataList();
  const [first, last] = [bars[0], bars.at(-1)];
  const defaultTicks = last ? allTicks.filter(({ value }) => Number(value) <= last.timestamp) : allTicks;
  const { x } = chart.convertToPixel({ dataIndex: 0 });
  if (!first || x === undefined || x < 0 || x >= axisWidth) return defaultTicks;
  const store = chart.getChartStore();
  const template = isDaily ? 'YYYY-MM-DD' : 'HH:mm';
  const text = store.getInnerFormatter().formatDate(first.timestamp, template, 'xAxis');
  const width = textWidth(text, fontOf(store.getStyles().xAxis.tickText));
  const tick = { coord: Math.max(x, width / 2 + 4), value: first.timestamp, text };
  return includeFirstTimeTick(defaultTicks, tick, width + 12);
}
