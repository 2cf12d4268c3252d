import { DevicePixels } from '@/charts/surface/device-pixels';
import type { YAxis } from '../axis/axis-contract';
import { type Bar, barsInSight, type Neighbours, type VisibleEntry } from '../bar';
import { PaneIdConstants } from '../constants';
import type { ChartStore, Widget } from '../contract';
import type { ChartPointerEvent } from '../eventful';
import { changeOf } from '../styles/compare-color';
import type { CandleBarStyle, CandleType } from '../styles/style-types';
import { drawBarColumns } from './bar-columns';
import { type BarPaint, type BarPaintOf, type BarShape, drawBar } from './bar-shapes';
import { View } from './view';

export type CandleBarOptions = {
  yAxisId: string;
  type: CandleType;
  /** Colours by rule, or worked out for every bar. */
  styles: CandleBarStyle | ((data: Neighbours<Bar>) => BarPaint);
};

/** One candle a bar; where bars are narrower than the screen's pixels, one stroke a pixel. */
export class CandleBarView extends View {
  constructor(widget: Widget) {
    super(widget);
    if (widget.getPane().getId() === PaneIdConstants.CANDLE) {
      this.registerEvent('mouseClickEvent', (event) => this.#clicked(event));
    }
  }

  /** What to draw and against which y-axis; none draws nothing. */
  protected getCandleBarOptions(): CandleBarOptions | null {
    const pane = this.getWidget().getPane();
    const yAxisId = pane.getDefaultYAxisId();
    if (yAxisId === null) return null;
    const { type, bar } = pane.getChart().getStyles().candle;
    return { yAxisId, type, styles: bar };
  }

  protected override drawImp(ctx: CanvasRenderingContext2D): void {
    const options = this.getCandleBarOptions();
    const pane = this.getWidget().getPane();
    const yAxis = options && pane.getYAxisComponentById(options.yAxisId);
    if (!options || !yAxis || options.type === 'area') return;
    const store = pane.getChart().getChartStore();
    const pixels = new DevicePixels(ctx);
    ctx.save();
    ctx.setTransform(1, 0, 0, 1, 0, 0);
    const paintOf = barPaints(options.styles);
    if (store.getBarSpace().bar * pixels.ratio < 1) drawBarColumns(ctx, store, yAxis, pixels, paintOf);
    else drawBars(ctx, store, yAxis, pixels, options.type, paintOf);
    ctx.restore();
  }

  /** The bar is found by its place: thousands of candles need no targets of their own. */
  #clicked({ x, y }: ChartPointerEvent): boolean {
    const pane = this.getWidget().getPane();
    const store = pane.getChart().getChartStore();
    if (!store.hasAction('onCandleBarClick') || store.getStyles().candle.type === 'area') return false;
    const dataIndex = store.coordinateToDataIndex(x);
    const entry = store.getVisibleRangeDataList().find((one) => one.dataIndex === dataIndex);
    const yAxis = pane.getYAxisComponentById();
    if (entry && yAxis && isOnBar(entry, yAxis, y)) store.executeAction('onCandleBarClick', entry);
    return false;
  }
}

const REACH = 2;

function isOnBar({ data: { current } }: VisibleEntry, yAxis: YAxis, y: number): boolean {
  if (!current) return false;
  const ends = [yAxis.convertToPixel(current.high), yAxis.convertToPixel(current.low)];
  return y >= Math.min(...ends) - REACH && y <= Math.max(...ends) + REACH;
}

function barPaints(styles: CandleBarOptions['styles']): BarPaintOf {
  if (typeof styles === 'function') {
    return (current, prev, next) => styles({ prev: prev ?? current, current, next: next ?? current });
  }
  const paints = {
    up: { color: styles.upColor, borderColor: styles.upBorderColor, wickColor: styles.upWickColor },
    down: { color: styles.downColor, borderColor: styles.downBorderColor, wickColor: styles.downWickColor },
    noChange: {
      color: styles.noChangeColor,
      borderColor: styles.noChangeBorderColor,
      wickColor: styles.noChangeWickColor,
    },
  };
  return (current, prev) => paints[changeOf(current, prev, styles.compareRule)];
}

function drawBars(
  ctx: CanvasRenderingContext2D,
  store: ChartStore,
  yAxis: YAxis,
  pixels: DevicePixels,
  type: CandleType,
  paintOf: BarPaintOf,
): void {
  const bars = store.getDataList();
  const { from, to } = barsInSight(store.getVisibleRange());
  const { gapBar, halfGapBar } = store.getBarSpace();
  const toPixel = yAxis.toPixels();
  const pen = pixels.penWidth(1);
  const width = pixels.widthAround(gapBar % 2 === 0 ? gapBar + 1 : gapBar, pen);
  let fillColor = '';
  const fill = (color: string, x: number, y: number, w: number, h: number) => {
    // Setting a colour costs more than filling with it.
    if (color !== fillColor) {
      ctx.fillStyle = color;
      fillColor = color;
    }
    ctx.fillRect(x, y, w, h);
  };
  // One record for all of them.
  const shape: BarShape = {
    left: 0,
    width,
    pen,
    top: 0,
    bodyTop: 0,
    bodyBottom: 0,
    bottom: 0,
    open: 0,
    close: 0,
    isRise: false,
    isFall: false,
  };
  for (let index = from; index < to; index++) {
    const bar = bars[index]!;
    const open = pixels.toDeviceY(toPixel(bar.open));
    const close = pixels.toDeviceY(toPixel(bar.close));
    const high = pixels.toDeviceY(toPixel(bar.high));
    const low = pixels.toDeviceY(toPixel(bar.low));
    shape.left = pixels.toDeviceX(store.dataIndexToCoordinate(index) - halfGapBar);
    shape.open = open;
    shape.close = close;
    shape.top = Math.min(open, close, high, low);
    shape.bottom = Math.max(open, close, high, low);
    // The middle two, also of bad data.
    shape.bodyTop = Math.max(Math.min(open, close), Math.min(high, low));
    shape.bodyBottom = Math.min(Math.max(open, close), Math.max(high, low));
    if (shape.bodyBottom < shape.bodyTop) shape.bodyBottom = shape.bodyTop;
    shape.isRise = bar.close > bar.open;
    shape.isFall = bar.close < bar.open;
    drawBar(fill, type, shape, paintOf(bar, bars[index - 1], bars[index + 1]));
  }
}
