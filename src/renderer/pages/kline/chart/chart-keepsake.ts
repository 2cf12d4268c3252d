import type { ChartImp } from '@/charts/candlestick/chart';
import { PaneIdConstants } from '@/charts/candlestick/constants';
import type { ChartPoint } from '@/charts/candlestick/contract';
import { syncChartViewport } from '../../../shared/candles/chart/chart-viewport';
import { isWithinBars } from '../../../shared/candles/toolbar/drawing-tools';

interface Drawing {
  readonly name: string;
  readonly points: readonly ChartPoint[];
}

/** What the user has made of a chart: his drawings, and the stretch of bars that he has zoomed into. */
export interface ChartKeepsake {
  readonly drawings: readonly Drawing[];
  /** The width of a bar and the last one in view; with room behind it the view follows the newest one. */
  readonly zoom?: { readonly barSpace: number; readonly lastTime: number | undefined };
}

export function takeKeepsake(chart: ChartImp, hasUserZoomed: boolean): ChartKeepsake {
  const drawings = chart
    .getOverlays()
    .filter((overlay) => !overlay.isDrawing())
    .map(({ name, points }) => ({ name, points: [...points] }));
  const isAtEnd = chart.getOffsetRightDistance() > 0;
  const last = chart.getDataList()[chart.getVisibleRange().to - 1];
  const zoom = { barSpace: chart.getBarSpace().bar, lastTime: isAtEnd ? undefined : last?.timestamp };
  return { drawings, ...(hasUserZoomed && { zoom }) };
}

/** Puts a drawing among other bars of its series. One that begins before them waits unseen for earlier ones. */
export function drawAgain(chart: ChartImp, { name, points }: Drawing, firstBar: number): void {
  const visible = isWithinBars(name, points, firstBar);
  chart.createOverlay({ name, points: [...points], visible, paneId: PaneIdConstants.CANDLE });
}

/** Shows the same stretch of bars again. */
export function lookAgain(chart: ChartImp, { barSpace, lastTime }: NonNullable<ChartKeepsake['zoom']>): void {
  chart.setBarSpace(barSpace);
  syncChartViewport(chart);
  chart.setScrollEnabled(true);
  if (lastTime !== undefined) chart.scrollToTimestamp(lastTime);
}
