import type { ChartImp } from '@/charts/candlestick/chart';
import { PaneIdConstants } from '@/charts/candlestick/constants';
import type { ChartPoint, Overlay } from '@/charts/candlestick/contract';
import { indexOfPoint, placeAtIndex } from '@/charts/candlestick/drawings/points';
import { syncChartViewport } from '../../../shared/candles/chart/chart-viewport';
import { isWithinBars } from '../../../shared/candles/toolbar/drawing-tools';

interface DrawnPoint extends ChartPoint {
  /** Behind the last bar: so many bars away from it, whenever they come. */
  readonly ahead?: { readonly of: number; readonly bars: number };
}

interface Drawing extends Pick<Overlay, 'name' | 'drawingMode'> {
  readonly points: readonly DrawnPoint[];
  /** On whose pane it lies; none for that of the candles. */
  readonly indicator: string | undefined;
}

/** What the user has made of a chart: his drawings, and the stretch of bars that he has zoomed into. */
export interface ChartKeepsake {
  readonly drawings: readonly Drawing[];
  /** The width of a bar and the last one in view; with room behind it the view follows the newest one. */
  readonly zoom?: { readonly barSpace: number; readonly lastTime: number | undefined };
}

function takePoint(chart: ChartImp, point: ChartPoint, mode: Overlay['drawingMode']): DrawnPoint {
  const store = chart.getChartStore();
  const lastIndex = store.getDataList().length - 1;
  const of = store.getDataList()[lastIndex]?.timestamp;
  if (of === undefined || (point.timestamp ?? 0) <= of) return { ...point };
  return { ...point, ahead: { of, bars: (indexOfPoint(point, store, mode) ?? lastIndex) - lastIndex } };
}

/** Another view gives its panes other ids. */
const indicatorOf = (chart: ChartImp, paneId: string): string | undefined =>
  paneId === PaneIdConstants.CANDLE ? undefined : chart.getIndicators({ paneId })[0]?.name;

export function takeKeepsake(chart: ChartImp, hasUserZoomed: boolean): ChartKeepsake {
  const drawings = chart
    .getOverlays()
    .filter((overlay) => !overlay.isDrawing())
    .map(({ name, drawingMode, points, paneId }) => ({
      ...{ name, drawingMode, indicator: indicatorOf(chart, paneId) },
      points: points.map((point) => takePoint(chart, point, drawingMode)),
    }));
  const isAtEnd = chart.getOffsetRightDistance() > 0;
  const last = chart.getDataList()[chart.getVisibleRange().to - 1];
  const zoom = { barSpace: chart.getBarSpace().bar, lastTime: isAtEnd ? undefined : last?.timestamp };
  return { drawings, ...(hasUserZoomed && { zoom }) };
}

/**
 * Puts a drawing among other bars of its series. One that begins before them waits unseen for earlier ones. False while
 * its indicator is not on the chart.
 */
export function drawAgain(chart: ChartImp, drawing: Drawing, firstBar: number): boolean {
  const { name, drawingMode, points, indicator } = drawing;
  const paneId = indicator ? chart.getIndicators({ name: indicator })[0]?.paneId : PaneIdConstants.CANDLE;
  if (paneId === undefined) return false;
  const store = chart.getChartStore();
  const placed = points.map(({ ahead, ...point }) => {
    const index = ahead && store.timestampToDataIndex(ahead.of) + ahead.bars;
    return { ...point, ...(index !== undefined && placeAtIndex(index, store, drawingMode)) };
  });
  const visible = isWithinBars(name, placed, firstBar);
  chart.createOverlay({ name, points: placed, visible, paneId });
  return true;
}

/** Shows the same stretch of bars again. */
export function lookAgain(chart: ChartImp, { barSpace, lastTime }: NonNullable<ChartKeepsake['zoom']>): void {
  chart.setBarSpace(barSpace);
  syncChartViewport(chart);
  chart.setScrollEnabled(true);
  if (lastTime !== undefined) chart.scrollToTimestamp(lastTime);
}
