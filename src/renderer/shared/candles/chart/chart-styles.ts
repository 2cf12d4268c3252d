import type { DeepPartial, Styles } from '@/charts/candlestick/styles/style-types';
import { readChartColors } from '@/charts/surface/chart-colors';
import type { ChartMode } from '@/shared-core/calendar/chart-timeframes';

/** What every chart of candles draws otherwise than the engine, in the colours of the present theme. */
export function candleStyles() {
  const { rise, fall, text: muted } = readChartColors();
  const colors = { upColor: rise, downColor: fall, noChangeColor: muted };
  return {
    grid: { horizontal: { show: false }, vertical: { show: false } },
    candle: {
      tooltip: { showRule: 'none' },
      bar: {
        ...colors,
        upBorderColor: rise,
        downBorderColor: fall,
        noChangeBorderColor: muted,
        upWickColor: rise,
        downWickColor: fall,
        noChangeWickColor: muted,
      },
    },
    indicator: { bars: [colors] },
  } satisfies DeepPartial<Styles>;
}

const CANDLE_TYPES = { candlestick: 'candle_solid', baseline: 'area', line: 'area', bar: 'ohlc' } as const;

/** The look of a chart with live prices. */
export function styles(mode: ChartMode, isLow: boolean, hasGrid = false): DeepPartial<Styles> {
  const { text: muted, onFill, fontFamily: family, grid: gridColor } = readChartColors();
  const { candle, indicator } = candleStyles();
  const gridLine = { show: hasGrid, color: gridColor };
  const axis = { axisLine: { show: false }, tickLine: { show: false }, tickText: { color: muted } };
  return {
    grid: { horizontal: gridLine, vertical: gridLine },
    candle: {
      ...candle,
      type: CANDLE_TYPES[mode],
      area: { lineColor: 'transparent', backgroundColor: 'transparent', point: { show: false } },
      priceMark: {
        high: { show: !isLow },
        low: { show: !isLow },
        last: {
          show: true,
          ...indicator.bars[0],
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
      ...indicator,
      lastValueMark: { show: true },
      tooltip: { showRule: isLow ? 'none' : 'always' },
    },
  };
}
