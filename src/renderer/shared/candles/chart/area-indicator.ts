import type { XAxis, YAxis } from '@/charts/candlestick/axis/axis-contract';
import type { IndicatorTemplate } from '@/charts/candlestick/contract';
import { clamp } from '@/shared-core/format/numbers';
import { getColorWithOpacity } from '@/ui/colors';
import { drawnBars } from './bar-span';
import { KLINE_INDICATORS } from './chart-constants';
import { hideIndicatorTooltip } from './indicator-tooltip';

type Point = { x: number; y: number };

/** The slope at a point between two steps, such that the curve never goes beyond either close. */
export const tangentOf = (slope: number, step: number): number =>
  slope * step <= 0 ? 0 : (2 * slope * step) / (slope + step);

/** The closes from `start` on, as one curve. `closeAt` gives the pixel of any bar's close. */
function closeCurve(
  start: number,
  end: number,
  barCount: number,
  xAt: (index: number) => number,
  closeAt: (index: number) => number,
): { path: Path2D; first: Point; last: Point } {
  const path = new Path2D();
  const first = { x: xAt(start), y: closeAt(start) };
  path.moveTo(first.x, first.y);
  let last = first;
  for (let index = start + 1; index < end; index++) {
    const next = { x: xAt(index), y: closeAt(index) };
    const step = next.y - last.y;
    const before = index === 1 ? step : last.y - closeAt(index - 2);
    const after = index === barCount - 1 ? step : closeAt(index + 1) - next.y;
    const third = (next.x - last.x) / 3;
    path.bezierCurveTo(
      ...([last.x + third, last.y + tangentOf(before, step) / 3] as const),
      ...([next.x - third, next.y - tangentOf(after, step) / 3] as const),
      ...([next.x, next.y] as const),
    );
    last = next;
  }
  return { path, first, last };
}

/** Closes above the first one in red, those below in green. */
function draw(ctx: CanvasRenderingContext2D, scene: Scene): void {
  const { bars, span, height, width, xAxis, yAxis, upColor, downColor } = scene;
  const toPixel = yAxis.toPixels();
  const { path, first, last } = closeCurve(
    ...([span.start, span.end, bars.length] as const),
    (index) => xAxis.convertToPixel(index),
    (index) => toPixel(bars[index]!.close),
  );
  const baseline = toPixel(bars[0]!.close);
  const fill = new Path2D(path);
  fill.lineTo(last.x, baseline);
  fill.lineTo(first.x, baseline);
  fill.closePath();

  const split = clamp(baseline, 0, height);
  const [above, below] = yAxis.reverse ? [downColor, upColor] : [upColor, downColor];
  const bands = [
    { top: 0, bottom: split, color: above, opacities: [0.18, 0.02] },
    { top: split, bottom: height, color: below, opacities: [0.02, 0.18] },
  ] as const;
  for (const { top, bottom, color, opacities } of bands) {
    if (bottom <= top) continue;
    ctx.save();
    ctx.beginPath();
    ctx.rect(0, top, width, bottom - top);
    ctx.clip();
    const gradient = ctx.createLinearGradient(0, top, 0, bottom);
    opacities.forEach((opacity, stop) => {
      gradient.addColorStop(stop, getColorWithOpacity(color, opacity));
    });
    ctx.fillStyle = gradient;
    ctx.fill(fill);
    ctx.setLineDash([]);
    ctx.lineWidth = 1.5;
    ctx.lineCap = 'round';
    ctx.lineJoin = 'round';
    ctx.strokeStyle = color;
    ctx.stroke(path);
    ctx.restore();
  }
}

type Scene = {
  bars: readonly { close: number }[];
  span: { start: number; end: number };
  width: number;
  height: number;
  xAxis: XAxis;
  yAxis: YAxis;
  upColor: string;
  downColor: string;
};

/** The price as a line that shows at a glance whether it stands above or below where the bars began. */
export const areaIndicator: IndicatorTemplate = {
  name: KLINE_INDICATORS.area,
  shortName: '',
  calc: () => [],
  createTooltipDataSource: hideIndicatorTooltip,
  draw({ ctx, chart, bounding, xAxis, yAxis }) {
    const store = chart.getChartStore();
    const { type, bar } = store.getStyles().candle;
    const bars = store.getDataList();
    const span = drawnBars(bars, store.getVisibleRange());
    if (type === 'area' && span.end > span.start) {
      const { width, height } = bounding;
      const { upColor, downColor } = bar;
      draw(ctx, { bars, span, width, height, xAxis, yAxis, upColor, downColor });
    }
    return true;
  },
};
