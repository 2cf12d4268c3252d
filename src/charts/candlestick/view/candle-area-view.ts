import { walkLinePath } from '@/charts/surface/curves';
import { barsInSight, type Coordinate } from '../bar';
import { UpdateLevel } from '../constants';
import { applyStroke } from '../figures/stroke';
import type { AreaStyle } from '../styles/style-types';
import { Animation } from '../utils/animation';
import { View } from './view';

/** The price as a line over a shaded area, with a pulse at the newest bar. */
export class CandleAreaView extends View {
  #elapsed = 0;
  readonly #pulse = new Animation({ iterationCount: Number.POSITIVE_INFINITY }).doFrame((elapsed) => {
    this.#elapsed = elapsed;
    const pane = this.getWidget().getPane();
    pane.getChart().updatePane(UpdateLevel.Main, pane.getId());
  });

  stopAnimation(): void {
    this.#elapsed = 0;
    this.#pulse.cancel();
  }

  protected override drawImp(ctx: CanvasRenderingContext2D): void {
    const pane = this.getWidget().getPane();
    const store = pane.getChart().getChartStore();
    const { area } = store.getStyles().candle;
    const points = this.#points(area.value);
    const last = points.at(-1);
    if (!last) {
      this.stopAnimation();
      return;
    }
    const smoothness = area.smooth ? 1 : 0;
    const { height } = this.getWidget().getBounding();
    applyStroke(ctx, { color: area.lineColor, size: area.lineSize });
    ctx.beginPath();
    walkLinePath(ctx, points, smoothness);
    ctx.stroke();
    ctx.fillStyle = areaFill(ctx, area, height, points);
    ctx.beginPath();
    ctx.moveTo(points[0]!.x, height);
    walkLinePath(ctx, points, smoothness, false);
    ctx.lineTo(last.x, height);
    ctx.fill();
    const { to } = store.getVisibleRange();
    const bars = store.getDataList();
    const isNewest = to === bars.length && typeof bars.at(-1)?.[area.value] === 'number';
    if (isNewest && area.point.show) this.#drawPoint(ctx, last, area.point);
    else this.stopAnimation();
  }

  /** One a bar, or one a pixel where bars are narrower. */
  #points(field: string): Coordinate[] {
    const pane = this.getWidget().getPane();
    const store = pane.getChart().getChartStore();
    const toPixel = pane.getYAxisComponentById()?.toPixels();
    if (!toPixel) return [];
    const bars = store.getDataList();
    const { from, to } = barsInSight(store.getVisibleRange());
    const points: Coordinate[] = [];
    let lastX = Number.NaN;
    for (let index = from; index < to; index++) {
      const value = bars[index]![field];
      if (typeof value !== 'number') continue;
      const x = store.dataIndexToCoordinate(index);
      if (x === lastX) points.pop();
      points.push({ x, y: toPixel(value) });
      lastX = x;
    }
    return points;
  }

  #drawPoint(ctx: CanvasRenderingContext2D, { x, y }: Coordinate, point: AreaStyle['point']): void {
    const disc = (radius: number, color: string) => {
      ctx.beginPath();
      ctx.arc(x, y, radius, 0, Math.PI * 2);
      ctx.fillStyle = color;
      ctx.fill();
    };
    disc(point.radius, point.color);
    if (!point.animation || point.animationDuration <= 0) {
      this.stopAnimation();
      disc(point.rippleRadius, point.rippleColor);
      return;
    }
    const progress = Math.min(this.#elapsed / point.animationDuration, 1);
    disc(point.radius + progress * (point.rippleRadius - point.radius), point.rippleColor);
    this.#pulse.setDuration(point.animationDuration).start();
  }
}

function areaFill(
  ctx: CanvasRenderingContext2D,
  { backgroundColor }: AreaStyle,
  height: number,
  points: readonly Coordinate[],
): string | CanvasGradient {
  if (!Array.isArray(backgroundColor)) return backgroundColor;
  const highest = points.reduce((least, { y }) => Math.min(least, y), height);
  const gradient = ctx.createLinearGradient(0, height, 0, highest);
  try {
    for (const { offset, color } of backgroundColor) gradient.addColorStop(offset, color);
  } catch {
    // A stop that is no colour ends the shade; the price is drawn all the same.
  }
  return gradient;
}
