import type { ChartImp } from '@/charts/candlestick/chart';
import { PaneIdConstants } from '@/charts/candlestick/constants';
import type { OverlayRequest } from '@/charts/candlestick/contract';

/** What the user has made of a chart: his drawings, and the stretch of bars that he has zoomed into. */
export interface ChartKeepsake {
  readonly drawings: readonly OverlayRequest[];
  readonly zoom?: { readonly barSpace: number; readonly rightDistance: number };
}

export function takeKeepsake(chart: ChartImp, hasUserZoomed: boolean): ChartKeepsake {
  const drawings = chart
    .getOverlays()
    .filter((overlay) => !overlay.isDrawing())
    .map(({ name, points }) => ({ name, points: [...points], paneId: PaneIdConstants.CANDLE }));
  const zoom = { barSpace: chart.getBarSpace().bar, rightDistance: chart.getOffsetRightDistance() };
  return { drawings, ...(hasUserZoomed && { zoom }) };
}

export function restoreKeepsake(chart: ChartImp, { drawings, zoom }: ChartKeepsake): void {
  for (const drawing of drawings) chart.createOverlay(drawing);
  if (!zoom) return;
  chart.setBarSpace(zoom.barSpace);
  chart.setOffsetRightDistance(zoom.rightDistance);
}
