import { textWidth } from '@/charts/surface/text-width';
import type { AxisTick } from '../axis/axis-contract';
import type { Bounding } from '../bar';
import type { TextAttrs } from '../figures/text';
import type { AxisStyle } from '../styles/style-types';
import { fontOf } from '../utils/fonts';
import { type AxisRect, AxisView } from './axis-view';

export class XAxisView extends AxisView {
  protected override getTicks(): AxisTick[] {
    return this.getWidget().getPane().getChart().getXAxis().getTicks();
  }

  protected override getLength({ text }: AxisTick, { tickText }: AxisStyle): number {
    return textWidth(text, fontOf(tickText));
  }

  protected override getAxisStyles(): AxisStyle {
    return this.getWidget().getPane().getChart().getStyles().xAxis;
  }

  protected override createAxisLine({ width }: Readonly<Bounding>, { axisLine }: AxisStyle): AxisRect {
    return { x: 0, y: 0, width, height: axisLine.size };
  }

  protected override createTickLine(
    coord: number,
    _bounding: Readonly<Bounding>,
    { axisLine, tickLine }: AxisStyle,
  ): AxisRect {
    return { x: coord, y: 0, width: tickLine.size, height: axisLine.size + tickLine.length };
  }

  protected override createTickText(
    { coord, text }: AxisTick,
    _bounding: Readonly<Bounding>,
    { axisLine, tickLine, tickText }: AxisStyle,
  ): TextAttrs {
    const y = axisLine.size + tickLine.length + tickText.marginStart;
    return { x: coord, y, text, align: 'center', baseline: 'top' };
  }
}
