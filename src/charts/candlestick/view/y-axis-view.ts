import type { AxisTick, YAxis } from '../axis/axis-contract';
import type { Bounding } from '../bar';
import type { Widget } from '../contract';
import type { TextAttrs } from '../figures/text';
import type { AxisStyle, TextStyle } from '../styles/style-types';
import { type AxisRect, AxisView } from './axis-view';

/** Where the labels of a y-axis begin: at the chart, whichever side the axis is on. */
export const yAxisLabelPlace = (yAxis: YAxis, { width }: Readonly<Bounding>) =>
  yAxis.isFromZero() ? ({ x: 0, align: 'left' } as const) : ({ x: width, align: 'right' } as const);

/** The middle of a label, moved so far that none of it is cut off. */
export const wholeLabel = (middle: number, labelSize: number, size: number): number =>
  Math.max(labelSize / 2, Math.min(middle, size - labelSize / 2));

export const labelLevel = (
  y: number,
  { height }: Readonly<Bounding>,
  { size, paddingTop, paddingBottom }: Pick<TextStyle, 'size' | 'paddingTop' | 'paddingBottom'>,
): number => wholeLabel(y, paddingTop + size + paddingBottom, height);

export class YAxisView extends AxisView {
  readonly #yAxis: YAxis & { isForPrices(): boolean };

  constructor(widget: Widget, yAxis: YAxis & { isForPrices(): boolean }) {
    super(widget);
    this.#yAxis = yAxis;
  }

  protected override getTicks(): AxisTick[] {
    return this.#yAxis.getTicks();
  }

  /** Half a figure beside the last price's label only irritates. */
  protected override isLabelled({ coord }: AxisTick): boolean {
    const store = this.getWidget().getPane().getChart().getChartStore();
    const { priceMark } = store.getStyles().candle;
    const last = store.getDataList().at(-1);
    const isMarked = priceMark.show && priceMark.last.show && priceMark.last.text.show;
    if (!last || !isMarked || !this.#yAxis.isForPrices()) return true;
    const { text } = priceMark.last;
    const distance = Math.abs(this.#yAxis.convertToNicePixel(last.close) - coord);
    return distance >= text.size + Math.max(text.paddingTop, text.paddingBottom);
  }

  protected override getAxisStyles(): AxisStyle {
    return this.getWidget().getPane().getChart().getStyles().yAxis;
  }

  protected override createAxisLine(
    { width, height }: Readonly<Bounding>,
    { axisLine }: AxisStyle,
  ): AxisRect {
    const x = this.#yAxis.isFromZero() ? 0 : width - axisLine.size;
    return { x, y: 0, width: axisLine.size, height };
  }

  protected override createTickLine(
    coord: number,
    { width }: Readonly<Bounding>,
    { axisLine, tickLine }: AxisStyle,
  ): AxisRect {
    const lineSize = axisLine.show ? axisLine.size : 0;
    const x = this.#yAxis.isFromZero() ? lineSize : width - lineSize - tickLine.length;
    return { x, y: coord, width: tickLine.length, height: tickLine.size };
  }

  protected override createTickText(
    { coord, text }: AxisTick,
    { width }: Readonly<Bounding>,
    { axisLine, tickLine, tickText }: AxisStyle,
  ): TextAttrs {
    const lines = (axisLine.show ? axisLine.size : 0) + (tickLine.show ? tickLine.length : 0);
    const at = { y: coord, text, baseline: 'middle' } as const;
    return this.#yAxis.isFromZero()
      ? { ...at, x: tickText.marginStart + lines, align: 'left' }
      : { ...at, x: width - tickText.marginEnd - lines, align: 'right' };
  }
}
