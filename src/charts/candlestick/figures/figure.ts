import type { Coordinate } from '../bar';
import { type ChartPointerEvent, Eventful } from '../eventful';

/** A shape that views draw by name. */
export type FigureTemplate<Attrs, Style> = {
  name: string;
  draw: (ctx: CanvasRenderingContext2D, attrs: Attrs, styles: Partial<Style>) => void;
  /** Whether a pointer at this place touches the shape. */
  checkEventOn: (coordinate: Coordinate, attrs: Attrs, styles: Partial<Style>) => boolean;
};

/** A list of attributes draws several shapes alike. */
export type FigureDescription<Attrs = unknown, Style = unknown> = {
  name: string;
  attrs: Attrs | Attrs[];
  styles: Partial<Style>;
};

/** One drawn shape; with handlers it can be clicked, dragged, hovered. */
export class Figure<Attrs = unknown, Style = unknown> extends Eventful {
  readonly #template: FigureTemplate<Attrs, Style>;
  attrs: Attrs | Attrs[];
  styles: Partial<Style>;

  constructor(template: FigureTemplate<Attrs, Style>, attrs: Attrs | Attrs[], styles: Partial<Style>) {
    super();
    this.#template = template;
    this.attrs = attrs;
    this.styles = styles;
  }

  setAttrs(attrs: Attrs | Attrs[]): this {
    this.attrs = attrs;
    return this;
  }

  setStyles(styles: Partial<Style>): this {
    this.styles = styles;
    return this;
  }

  draw(ctx: CanvasRenderingContext2D): void {
    for (const attrs of this.#each()) this.#template.draw(ctx, attrs, this.styles);
  }

  override checkEventOn(event: ChartPointerEvent): boolean {
    return this.#each().some((attrs) => this.#template.checkEventOn(event, attrs, this.styles));
  }

  #each(): Attrs[] {
    return Array.isArray(this.attrs) ? this.attrs : [this.attrs];
  }
}
