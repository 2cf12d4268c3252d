import type { ChartImp } from '@/charts/candlestick/chart';
import type { Indicator } from '@/charts/candlestick/contract';
import { isFiniteNumber } from '@/shared-core/format/numbers';

export interface IndicatorLegend {
  readonly title: string;
  readonly items: readonly { readonly title: string; readonly text: string; readonly color?: string }[];
}

type LegendChart = Pick<ChartImp, 'getIndicators' | 'getDataList' | 'getStyles' | 'getFormatter'>;

/** An indicator's values at the bar that is pointed at, else at the newest. */
export function readIndicatorLegend(
  chart: LegendChart,
  indicator: Indicator,
  hoveredTimestamp?: number,
): IndicatorLegend {
  const live = chart.getIndicators({ id: indicator.id })[0] ?? indicator;
  const { shortName, calcParams, precision, shouldFormatBigNumber } = live;
  const title = calcParams.length > 0 ? `${shortName}(${calcParams.join(',')})` : shortName;
  if (!live.visible) return { title, items: [] };

  const bars = chart.getDataList();
  const hovered =
    hoveredTimestamp === undefined
      ? -1
      : bars.findLastIndex(({ timestamp }) => timestamp === hoveredTimestamp);
  const row = live.result[hovered >= 0 ? hovered : Math.max(0, bars.length - 1)];
  const { lines } = chart.getStyles().indicator;
  let line = 0;
  const items = live.figures.flatMap(({ key, title: name, type }) => {
    if (!name) return [];
    const value = row?.[key];
    const digits = isFiniteNumber(value) ? value.toFixed(precision) : '--';
    const isBig = shouldFormatBigNumber && isFiniteNumber(value);
    const text = isBig ? chart.getFormatter().formatBigNumber(digits) : digits;
    const color = type === 'line' ? lines[line++ % lines.length]?.color : undefined;
    return [{ title: name, text, ...(color !== undefined && { color }) }];
  });
  return { title, items };
}
