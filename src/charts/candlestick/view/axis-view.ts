import { DevicePixels } from '@/charts/surface/device-pixels';
import type { AxisTick } from '../axis/axis-contract';
import type { Bounding } from '../bar';
import type { Widget } from '../contract';
import { drawText, type TextAttrs } from '../figures/text';
import type { AxisStyle } from '../styles/style-types';
import type { Band } from './axis-label';
import { View } from './view';

export type AxisRect = { x: number; y: number; width: number; height: number };

/** Line, tick lines and labels of an axis. */
export abstract class AxisView extends View {
  readonly #getCovered: () => Band[];
  #writtenAs = '';

  /** `getCovered` tells where labels will lie on the axis. */
  constructor(widget: Widget, getCovered: () => Band[]) {
    super(widget);
    this.#getCovered = getCovered;
  }

  /** Since it was drawn labels have come over other figures. */
  isOutdated(): boolean {
    return namesOf(this.#getFreeTicks()) !== this.#writtenAs;
  }

  protected abstract getTicks(): AxisTick[];
  protected abstract getAxisStyles(): AxisStyle;
  protected abstract createAxisLine(bounding: Readonly<Bounding>, styles: AxisStyle): AxisRect;
  protected abstract createTickLine(coord: number, bounding: Readonly<Bounding>, styles: AxisStyle): AxisRect;
  protected abstract createTickText(
    tick: AxisTick,
    bounding: Readonly<Bounding>,
    styles: AxisStyle,
  ): TextAttrs;

  /** Of a figure, along the axis. */
  protected abstract getLength(tick: AxisTick, styles: AxisStyle): number;

  /** Half a figure beside a label only irritates. */
  #getFreeTicks(): AxisTick[] {
    const styles = this.getAxisStyles();
    if (!styles.show || !styles.tickText.show) return [];
    const covered = this.#getCovered();
    return this.getTicks().filter((tick) => {
      const half = this.getLength(tick, styles) / 2;
      return covered.every(({ from, to }) => tick.coord + half <= from || tick.coord - half >= to);
    });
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
    const freeTicks = this.#getFreeTicks();
    this.#writtenAs = namesOf(freeTicks);
    for (const tick of freeTicks) drawText(ctx, this.createTickText(tick, bounding, styles), tickText);
  }
}

const namesOf = (ticks: readonly AxisTick[]) => ticks.map(({ coord, text }) => `${coord} ${text}`).join();
