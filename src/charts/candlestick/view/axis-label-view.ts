import type { YAxis } from '../axis/axis-contract';
import type { Widget } from '../contract';
import type { TextStyle } from '../styles/style-types';
import type { Band } from './axis-label';
import { View } from './view';

type LabelStyle = Pick<TextStyle, 'size' | 'color'>;

const overlaps = (one: Band) => (two: Band) => one.to > two.from && one.from < two.to;

/** Labels that stand on a y-axis for as long as there are values, below those of the crosshair. */
export abstract class AxisLabelView<Axis extends YAxis = YAxis> extends View {
  protected readonly yAxis: Axis;
  readonly #getUpper: () => Band[];
  #drawnAs = '';

  /** `getUpper` tells where other labels will lie over these. */
  constructor(widget: Widget, yAxis: Axis, getUpper: () => Band[]) {
    super(widget);
    this.yAxis = yAxis;
    this.#getUpper = getUpper;
  }

  /** What its labels cover of the axis. */
  abstract getCovered(): Band[];

  /** Since it was drawn others have come over its labels, or have left them. */
  isOutdated(): boolean {
    return this.#getState() !== this.#drawnAs;
  }

  override draw(ctx: CanvasRenderingContext2D): void {
    this.#drawnAs = this.#getState();
    super.draw(ctx);
  }

  /** Of half a figure nothing is written: the label keeps its colour alone. */
  protected withFigure<Style extends LabelStyle>(level: number, style: Style): Style {
    const half = style.size / 2;
    const isCut = this.#getUpper().some(overlaps({ from: level - half, to: level + half }));
    return isCut ? { ...style, color: 'transparent' } : style;
  }

  #getState(): string {
    const labels = this.getCovered();
    const above = this.#getUpper().filter((band) => labels.some(overlaps(band)));
    return above.map(({ from }) => from).join();
  }
}
