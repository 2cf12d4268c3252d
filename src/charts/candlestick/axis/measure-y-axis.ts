import { stableWidthText, textWidth } from '@/charts/surface/text-width';
import type { Chart, Indicator } from '../contract';
import { fontOf } from '../utils/fonts';
import type { AxisRange } from './axis-contract';

type MeasuredAxis = {
  getRange(): AxisRange;
  isForPrices(): boolean;
  getPricePrecision(): number;
  getIndicators(): Indicator[];
};

/** Room for its labels, for the last price and for the crosshair's label; not settled yet. */
export function measureYAxis(axis: MeasuredAxis, chart: Chart, widestTick: number): number {
  return Math.max(ticksWidth(chart, widestTick), lastPriceWidth(axis, chart), crosshairWidth(axis, chart));
}

function ticksWidth(chart: Chart, widestTick: number): number {
  const { show, axisLine, tickLine, tickText } = chart.getStyles().yAxis;
  if (!show) return 0;
  return (
    (axisLine.show ? axisLine.size : 0) +
    (tickLine.show ? tickLine.length : 0) +
    (tickText.show ? tickText.marginStart + tickText.marginEnd + widestTick : 0)
  );
}

function lastPriceWidth(axis: MeasuredAxis, chart: Chart): number {
  const { priceMark } = chart.getStyles().candle;
  const store = chart.getChartStore();
  const bar = store.getDataList().at(-1);
  if (!bar || !priceMark.show || !priceMark.last.show || !priceMark.last.text.show) return 0;
  const { text, extendTexts } = priceMark.last;
  const price = stableWidthText(bar.close.toFixed(axis.getPricePrecision()));
  const widths = extendTexts.map((style, index) => {
    const words = store.getInnerFormatter().formatExtendText({ type: 'last_price', data: bar, index });
    return style.show && words ? style.paddingLeft + textWidth(words, fontOf(style)) + style.paddingRight : 0;
  });
  return Math.max(text.paddingLeft + textWidth(price, fontOf(text)) + text.paddingRight, ...widths);
}

function crosshairWidth(axis: MeasuredAxis, chart: Chart): number {
  const { crosshair, indicator } = chart.getStyles();
  const { text, show } = crosshair.horizontal;
  if (!crosshair.show || !show || !text.show) return 0;
  const indicators = axis.getIndicators();
  const store = chart.getChartStore();
  const range = axis.getRange();
  const highest = Math.max(0, ...indicators.map(({ precision }) => precision));
  const marksShown = indicator.lastValueMark.show && indicator.lastValueMark.text.show;
  const pricePrecision = axis.getPricePrecision();
  const precision = axis.isForPrices()
    ? marksShown
      ? Math.max(pricePrecision, highest)
      : pricePrecision
    : highest;
  let words = widthAnchor(range).toFixed(precision);
  if (indicators.some((one) => one.shouldFormatBigNumber)) {
    words = store.getInnerFormatter().formatBigNumber(words);
  }
  const reserveSign = range.displayFrom < 0 || range.displayTo < 0;
  const widest = stableWidthText(store.getDecimalFold().format(words), reserveSign);
  return text.paddingLeft + text.paddingRight + text.borderSize * 2 + textWidth(widest, fontOf(text));
}

/** A value with as many digits as the range's largest, whatever its figures are just now. */
function widthAnchor({ displayFrom, displayTo }: AxisRange): number {
  const magnitude = Math.max(Math.abs(displayFrom), Math.abs(displayTo));
  if (magnitude === 0 || !Number.isFinite(magnitude)) return displayTo;
  const anchor = 9.99 * 10 ** Math.floor(Math.log10(magnitude));
  return displayFrom < 0 || displayTo < 0 ? -anchor : anchor;
}
