import type { DeepPartial, Styles } from '@/charts/candlestick/styles/style-types';
import { readChartColors } from '@/charts/surface/chart-colors';
import type { ChartMode } from '@/shared-core/calendar/chart-timeframes';

/** What the widget draws otherwise than other charts, in the colours of the present theme. */
export function styles(mode: ChartMode, isLow: boolean): DeepPartial<Styles> {
  const { rise, fall, text: muted, onFill, fontFamily: family } = readChartColors();
  const colors = { upColor: rise, downColor: fall, noChangeColor: muted };
  const axis = { axisLine: { show: false }, tickLine: { show: false }, tickText: { color: muted } };
  return {
    grid: { horizontal: { show: false }, vertical: { show: false } },
    candle: {
      type: mode === 'baseline' ? 'area' : 'candle_solid',
      tooltip: { showRule: 'none' },
      area: { lineColor: 'transparent', backgroundColor: 'transparent', point: { show: false } },
      bar: {
        ...colors,
        upBorderColor: rise,
        downBorderColor: fall,
        noChangeBorderColor: muted,
        upWickColor: rise,
        downWickColor: fall,
        noChangeWickColor: muted,
      },
      priceMark: {
        high: { show: !isLow },
        low: { show: !isLow },
        last: {
          show: true,
          ...colors,
          line: { show: true, style: 'dashed', dashedValue: [4, 2], size: 1 },
          text: {
            show: true,
            style: 'fill',
            color: onFill,
            size: 14,
            weight: 600,
            family,
            paddingLeft: 4,
            paddingTop: 4,
            paddingRight: 4,
            paddingBottom: 4,
          },
        },
      },
    },
    xAxis: axis,
    yAxis: { ...axis, size: 64 },
    indicator: {
      lastValueMark: { show: true },
      tooltip: { showRule: isLow ? 'none' : 'always' },
      bars: [colors],
    },
  };
}
