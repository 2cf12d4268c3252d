/*
 * Keeps a canvas in a host element and paints the heat field on it. show() stores the view and
 * drops the old picture; the next draw paints a new one, and later draws, such as after a resize,
 * stretch the same picture. Whoever creates a surface has to call dispose() to end the size
 * following.
 */
import { Canvas } from '@/charts/surface/canvas';
import { CanvasHost } from '@/charts/surface/canvas-host';
import { getCssVarColor } from '@/ui/colors';
import { FIELD_LEFT, FIELD_RIGHT } from './field-layout';
import type { DayRange, FieldRow } from './field-model';
import { drawField, type PaintedField, paintField } from './paint-field';

const COLOR_STOPS = ['--muted', '--zent-open-interest', '--zent-yellow-amber', '--zent-red'];

export interface FieldView {
  readonly rows: readonly FieldRow[];
  readonly range: DayRange;
  readonly cap: number;
  readonly rowHeight: number;
}

/** The colours between the months. Worked out once for new data or another theme, and only stretched to a new size. */
export class FieldSurface {
  readonly #host: HTMLElement;
  readonly #size: CanvasHost;
  readonly #canvas: Canvas;
  readonly #endFollowing: () => void;
  #view?: FieldView;
  #painted?: PaintedField | undefined;

  constructor(host: HTMLElement) {
    this.#host = host;
    this.#size = new CanvasHost(host);
    this.#canvas = new Canvas(this.#size.pixels, (context) => this.#draw(context));
    host.append(this.#canvas.getElement());
    this.#endFollowing = this.#size.follow(() => this.#update());
  }

  show(view: FieldView): void {
    this.#view = view;
    this.#painted = undefined;
    this.#update();
  }

  dispose(): void {
    // Following ends first, so that no size change updates a destroyed canvas.
    this.#endFollowing();
    this.#canvas.destroy();
    this.#canvas.getElement().remove();
  }

  #update(): void {
    this.#canvas.update(0, 0, this.#size.size.width, this.#size.size.height);
  }

  #draw(context: CanvasRenderingContext2D): void {
    if (!this.#view || this.#view.rows.length === 0) return;
    const { rows, rowHeight } = this.#view;
    const colors = COLOR_STOPS.map((name) => getCssVarColor(name, this.#host));
    // The stops' colours stay as they were at the first draw after show(), so another theme needs
    // another show(). The contour colour is read at each draw.
    this.#painted ??= paintField({ ...this.#view, colors });
    const { width, height } = this.#size.size;
    // The picture runs from the middle of the first product to the middle of the last, so half a
    // row stays free at both ends: 14 for rows of 28. A single product fills the height.
    const margin = rows.length === 1 ? 0 : rowHeight / 2;
    const place = {
      left: FIELD_LEFT,
      top: margin,
      width: width - FIELD_LEFT - FIELD_RIGHT,
      height: height - 2 * margin,
    };
    drawField(context, this.#painted, place, getCssVarColor('--foreground', this.#host));
  }
}
