import type { AxisTick, YAxis } from '../axis/axis-contract';
import type { Bounding } from '../bar';
import type { Widget } from '../contract';
import type { TextAttrs } from '../figures/text';
import type { AxisStyle } from '../styles/style-types';
import type { Band } from './axis-label';
import { type AxisRect, AxisView } from './axis-view';

export class YAxisView extends AxisView {
  readonly #yAxis: YAxis;

  constructor(widget: Widget, yAxis: YAxis, getCovered: () => Band[]) {
    super(widget, getCovered);
    this.#yAxis = yAxis;
  }

  protected override getTicks(): AxisTick[] {
    return this.#yAxis.getTicks();
  }

  protected override getLength(_tick: AxisTick, { tickText }: AxisStyle): number {
    return tickText.size;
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
