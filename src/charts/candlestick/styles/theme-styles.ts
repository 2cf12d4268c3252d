import { type ChartColors, readChartColors } from '@/charts/surface/chart-colors';
import { getColorWithOpacity } from '@/ui/colors';
import type { DeepPartial, Styles } from './style-types';

/** A style tree in the colours and the type face of a theme; every theme sets the same keys. */
function themeStyles(colors: ChartColors): DeepPartial<Styles> {
  const { rise, fall, flat, rule, text, label, onFill, accent, fontFamily: family } = colors;
  const change = { upColor: rise, downColor: fall, noChangeColor: flat };
  const faded = {
    upColor: getColorWithOpacity(rise, 0.7),
    downColor: getColorWithOpacity(fall, 0.7),
    noChangeColor: getColorWithOpacity(flat, 0.7),
  };
  const axis = { axisLine: { color: rule }, tickLine: { color: rule }, tickText: { color: text, family } };
  const direction = {
    line: { color: text },
    text: { backgroundColor: label, borderColor: label, color: onFill, family },
  };
  const words = { title: { color: text, family }, legend: { color: text, family } };
  const mark = { color: text, textFamily: family };
  const filled = { color: getColorWithOpacity(accent, 0.25), borderColor: accent };
  return {
    grid: { horizontal: { color: colors.grid }, vertical: { color: colors.grid } },
    candle: {
      bar: {
        ...change,
        upBorderColor: rise,
        upWickColor: rise,
        downBorderColor: fall,
        downWickColor: fall,
        noChangeBorderColor: flat,
        noChangeWickColor: flat,
      },
      area: {
        lineColor: accent,
        backgroundColor: [
          { offset: 0, color: getColorWithOpacity(accent, 0.01) },
          { offset: 1, color: getColorWithOpacity(accent, 0.2) },
        ],
        point: { color: accent, rippleColor: getColorWithOpacity(accent, 0.3) },
      },
      priceMark: { high: mark, low: mark, last: { ...change, text: { color: onFill, family } } },
      tooltip: { rect: { color: colors.panel, borderColor: rule }, ...words },
    },
    indicator: {
      ohlc: faded,
      bars: [faded],
      circles: [faded],
      lines: colors.lines.map((color) => ({ color })),
      texts: [{ color: accent, family }],
      lastValueMark: { text: { color: onFill, family } },
      tooltip: words,
    },
    xAxis: axis,
    yAxis: axis,
    separator: { color: rule, activeBackgroundColor: getColorWithOpacity(accent, 0.15) },
    crosshair: { horizontal: direction, vertical: direction },
    overlay: {
      point: {
        color: accent,
        borderColor: getColorWithOpacity(accent, 0.35),
        activeColor: accent,
        activeBorderColor: getColorWithOpacity(accent, 0.35),
      },
      line: { color: accent },
      rect: filled,
      polygon: filled,
      circle: filled,
      arc: { color: accent },
      text: { color: onFill, backgroundColor: accent, borderColor: accent, family },
    },
  };
}

/** Both schemes take what the window's theme says just now: apply them again when it changes. */
const schemes = new Set(['light', 'dark']);

export const getStyles = (name: string): DeepPartial<Styles> | null =>
  schemes.has(name) ? themeStyles(readChartColors()) : null;
