import type { YAxisHooks } from '@/charts/candlestick/axis/y-axis-template';
import type { ChartImp } from '@/charts/candlestick/chart';
import { PaneIdConstants } from '@/charts/candlestick/constants';
import type { Indicator } from '@/charts/candlestick/contract';
import { readChartColors } from '@/charts/surface/chart-colors';
import {
  ATMV_Y_AXIS_ID,
  ATMV_Y_AXIS_NAME,
  CANDLE_AXIS_GAP,
  CANDLE_AXIS_GAP_WITH_VOLUME,
  INDICATOR_LEGEND_GAP,
  KLINE_INDICATORS,
  LOW_AXIS_GAP,
  LOW_CANDLES,
  NARROW_CHART,
} from './chart-constants';

const paneId = PaneIdConstants.CANDLE;

const find = (chart: ChartImp, name: string): Indicator | undefined =>
  chart.getIndicators({ name, paneId })[0];

/** A scale without a volatility in view would read as one of something else. */
const hasAtmv = (chart: ChartImp): boolean => {
  const { from, to } = chart.getVisibleRange();
  return chart
    .getDataList()
    .slice(from, to)
    .some(({ atmv }) => typeof atmv === 'number');
};

const createTicks =
  (chart: ChartImp, showAtmv: boolean): YAxisHooks['createTicks'] =>
  ({ defaultTicks }) =>
    showAtmv && hasAtmv(chart) ? defaultTicks : [];

const atmvLine = () => [{ color: readChartColors().impliedVolatility, size: 1.5, smooth: true }];

/** Whether a second scale would leave hardly any width to the candles. */
export const isNarrowChart = (chart: ChartImp): boolean => {
  const width = chart.getSize()?.width ?? 0;
  return width > 0 && width < NARROW_CHART;
};

/** The volatility at the money over the candles, on a scale of its own at the left. */
export function syncAtmv(chart: ChartImp, showAtmv: boolean, isNarrow: boolean): void {
  const name = KLINE_INDICATORS.atmv;
  const axis = { paneId, id: ATMV_Y_AXIS_ID, name: ATMV_Y_AXIS_NAME };
  const present = find(chart, name);
  if (isNarrow) {
    if (present) chart.removeIndicator({ id: present.id });
    return;
  }
  if (!present) {
    if (!showAtmv) return;
    chart.createIndicator({ name, paneId, yAxisId: ATMV_Y_AXIS_ID, styles: { lines: atmvLine() } }, true);
    chart.overrideYAxis({ ...axis, position: 'left', createTicks: createTicks(chart, true) });
    return;
  }
  if (present.visible === showAtmv) return;
  chart.overrideIndicator({ id: present.id, name, visible: showAtmv });
  // The axis keeps its place, so that the candles don't move.
  chart.overrideYAxis({ ...axis, createTicks: createTicks(chart, showAtmv) });
}

/** After a change of theme. */
export function repaintAtmv(chart: ChartImp): void {
  const present = find(chart, KLINE_INDICATORS.atmv);
  if (present) chart.overrideIndicator({ id: present.id, styles: { lines: atmvLine() } });
}

const WITHOUT_LEGEND = new Set<string>(Object.values(KLINE_INDICATORS));

/** Whether there is no room for more than the candles themselves. */
export const hasLowCandles = (chart: ChartImp): boolean => {
  const height = chart.getSize(paneId)?.height ?? 0;
  return height > 0 && height < LOW_CANDLES;
};

/** Lets the axes of the candles follow their values again, with room for what is written above and drawn below. */
export function resetChartYAxis(chart: ChartImp, hideVolume: boolean): void {
  const { top, bottom } = hideVolume ? CANDLE_AXIS_GAP : CANDLE_AXIS_GAP_WITH_VOLUME;
  const hasLegend = chart.getIndicators({ paneId }).some(({ name }) => !WITHOUT_LEGEND.has(name));
  const written = hasLegend ? top + INDICATOR_LEGEND_GAP : top;
  chart.overrideYAxis({ paneId, gap: { top: hasLowCandles(chart) ? LOW_AXIS_GAP : written, bottom } });
}

export function syncCandleAxisGap(chart: ChartImp, hideVolume: boolean): void {
  resetChartYAxis(chart, hideVolume);
  const volume = find(chart, KLINE_INDICATORS.volume);
  if (volume && volume.visible === hideVolume)
    chart.overrideIndicator({ id: volume.id, visible: !hideVolume });
}
