import { DevicePixels } from '@/charts/surface/device-pixels';
import type { AxisTick } from '../axis/axis-contract';
import type { Bounding } from '../bar';
import { drawText, type TextAttrs } from '../figures/text';
import type { AxisStyle } from '../styles/style-types';
import { View } from './view';

export type AxisRect = { x: number; y: number; width: number; height: number };

/** Line, tick lines and labels of an axis. */
export abstract class AxisView extends View {
  protected abstract getTicks(): AxisTick[];
  protected abstract getAxisStyles(): AxisStyle;
  protected abstract createAxisLine(bounding: Readonly<Bounding>, styles: AxisStyle): AxisRect;
  protected abstract createTickLine(coord: number, bounding: Readonly<Bounding>, styles: AxisStyle): AxisRect;
  protected abstract createTickText(
    tick: AxisTick,
    bounding: Readonly<Bounding>,
    styles: AxisStyle,
  ): TextAttrs;

  protected getLabelledTicks(ticks: AxisTick[], _styles: AxisStyle): AxisTick[] {
    return ticks;
  }

  protected override drawImp(ctx: CanvasRenderingContext2D): void {
    const styles = this.getAxisStyles();
    if (!styles.show) return;
    const { axisLine, tickLine, tickText } = styles;
    const bounding = this.getWidget().getBounding();
    const pixels = new DevicePixels(ctx);
    const fill = ({ x, y, width, height }: AxisRect) =>
      ctx.fillRect(pixels.x(x), pixels.y(y), pixels.size(width), pixels.size(height));
    if (axisLine.show) {
      ctx.fillStyle = axisLine.color;
      fill(this.createAxisLine(bounding, styles));
    }
    const ticks = this.getTicks();
    if (tickLine.show) {
      ctx.fillStyle = tickLine.color;
      for (const { coord } of ticks) fill(this.createTickLine(coord, bounding, styles));
    }
    if (!tickText.show) return;
    for (const tick of this.getLabelledTicks(ticks, styles))
      drawText(ctx, this.createTickText(tick, bounding, styles), tickText);
  }
}
