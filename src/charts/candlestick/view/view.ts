/*
 * Base for the layers of a widget: subclasses paint in `drawImp`, while callers use `draw`, which
 * starts each pass afresh. Figures made with handlers become children of the view; others are just
 * returned to be drawn.
 */
import type { Widget } from '../contract';
import { Eventful, type PointerEventName, type PointerHandlers } from '../eventful';
import type { Figure, FigureDescription } from '../figures/figure';
import { createFigure } from '../figures/registry';

/** Draws one layer of a widget. What it drew with handlers can be hit until it draws again. */
export abstract class View extends Eventful {
  readonly #widget: Widget;

  constructor(widget: Widget) {
    super();
    this.#widget = widget;
  }

  getWidget(): Widget {
    return this.#widget;
  }

  createFigure(description: FigureDescription, handlers?: PointerHandlers): Figure | null {
    const figure = createFigure(description);
    if (!figure || !handlers) return figure;
    for (const [name, handler] of Object.entries(handlers)) {
      figure.registerEvent(name as PointerEventName, handler);
    }
    this.addChild(figure);
    return figure;
  }

  draw(ctx: CanvasRenderingContext2D): void {
    // Must come before the drawing, or buttons of the last pass would pile up and still answer at
    // their old places.
    this.clear();
    this.drawImp(ctx);
  }

  protected abstract drawImp(ctx: CanvasRenderingContext2D): void;
}
