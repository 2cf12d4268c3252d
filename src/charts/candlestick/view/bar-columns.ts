import type { DevicePixels } from '@/charts/surface/device-pixels';
import type { YAxis } from '../axis/axis-contract';
import { type Bar, barsInSight } from '../bar';
import type { ChartStore } from '../contract';
import type { BarPaintOf } from './bar-shapes';

/** Many bars to a pixel: each column of pixels shows their whole span, in the colour of its way from first to last. */
export function drawBarColumns(
  ctx: CanvasRenderingContext2D,
  store: ChartStore,
  yAxis: YAxis,
  pixels: DevicePixels,
  paintOf: BarPaintOf,
): void {
  const bars = store.getDataList();
  const { from, to } = barsInSight(store.getVisibleRange());
  const toPixel = yAxis.toPixels();
  const step = store.getBarSpace().bar * pixels.ratio;
  // Half an index further lies an exact place; whole ones stand on whole pixels.
  const start = pixels.left + store.dataIndexToCoordinate(from + 0.5) * pixels.ratio - step / 2;
  let color = '';
  let index = from;
  while (index < to) {
    const column = Math.floor(start + (index - from) * step);
    const end = Math.min(to, Math.max(index + 1, from + Math.ceil((column + 1 - start) / step)));
    const first = bars[index]!;
    let { high, low } = first;
    for (let at = index + 1; at < end; at++) {
      const bar = bars[at]!;
      if (bar.high > high) high = bar.high;
      if (bar.low < low) low = bar.low;
    }
    const last: Bar = bars[end - 1]!;
    const paint = paintOf({ ...last, open: first.open }, bars[index - 1], bars[end]).color;
    if (paint !== color) {
      color = paint;
      ctx.fillStyle = color;
    }
    const top = pixels.toDeviceY(toPixel(high));
    const bottom = pixels.toDeviceY(toPixel(low));
    ctx.fillRect(column, Math.min(top, bottom), 1, Math.max(1, Math.abs(bottom - top)));
    index = end;
  }
}
