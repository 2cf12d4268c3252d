import type { VisibleRange } from '@/charts/candlestick/bar';
import type { ChartImp } from '@/charts/candlestick/chart';
import { PaneIdConstants } from '@/charts/candlestick/constants';
import { BAR_SPACE_MAX, BAR_SPACE_MIN, CHART_RIGHT_OFFSET } from './chart-constants';

/** Of the candles; 0 while the chart has no size. */
export const candleWidth = (chart: ChartImp): number =>
  chart.getSize(PaneIdConstants.CANDLE, 'main')?.width ?? 0;

/** What labels on the last price need, by chart. */
const labelRooms = new WeakMap<ChartImp, number>();

/** Room right of the last bar; a narrow chart can spare less. */
const rightOffset = (width: number, labelRoom = 0): number =>
  Math.max(Math.min(CHART_RIGHT_OFFSET, width / 6), Math.min(labelRoom, width / 3));

/** The width a bar at which all of them fill the room. A few bars after the open don't spread over all of it. */
export const getFitBarSpace = (width: number, barCount: number, labelRoom = 0): number =>
  Math.min(BAR_SPACE_MAX, Math.max(width - rightOffset(width, labelRoom), 1) / barCount);

/** Keeps bars that fit at the left edge, and others near the right one. */
export function syncChartViewport(chart: ChartImp): void {
  const width = candleWidth(chart);
  const barCount = chart.getDataList().length;
  if (width <= 0 || barCount === 0) return;
  const taken = barCount * chart.getBarSpace().bar;
  const room = rightOffset(width, labelRooms.get(chart));
  const limit = Math.max(room, width - taken);
  const exceeds = chart.getOffsetRightDistance() > limit;
  chart.setMaxOffsetRightDistance(limit);
  if (taken <= width - room || exceeds) chart.setOffsetRightDistance(limit);
}

/** Shows all bars at once. False while there is nothing to show, or no room. */
export function fitChartToLoadedBars(chart: ChartImp): boolean {
  const width = candleWidth(chart);
  const barCount = chart.getDataList().length;
  if (width <= 0 || barCount === 0) return false;
  const labelRoom = labelRooms.get(chart);
  const space = getFitBarSpace(width, barCount, labelRoom);
  const rightDistance = Math.max(rightOffset(width, labelRoom), width - barCount * space);
  chart.setLayoutOptions({ barSpaceLimit: { min: Math.min(BAR_SPACE_MIN / 2, space / 2) } });
  chart.setMaxOffsetRightDistance(rightDistance);
  chart.setBarSpace(space);
  chart.setOffsetRightDistance(rightDistance);
  return true;
}

/** Keeps the last bars clear of a label on the last price; 0 when there is none any more. */
export function setLabelRoom(chart: ChartImp, room: number): void {
  if ((labelRooms.get(chart) ?? 0) === room) return;
  const { from, to } = chart.getVisibleRange();
  const showsAll = from <= 0 && to >= chart.getDataList().length;
  labelRooms.set(chart, room);
  if (showsAll) fitChartToLoadedBars(chart);
  else syncChartViewport(chart);
}

/** With all bars in view a drag would only push them aside. */
export const shouldEnableChartScroll = (
  { from, to }: Pick<VisibleRange, 'from' | 'to'>,
  barCount: number,
  hasUserZoomed: boolean,
): boolean => hasUserZoomed && (from > 0 || to < barCount);
