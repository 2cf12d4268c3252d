import { WidgetNameConstants } from '../constants';
import type { ChartPointerEvent, Eventful, PointerEventName } from '../eventful';
import type { MainViews } from '../view/main-views';
import { type DrawOwner, DrawWidget } from './draw-widget';

/** The main area of a pane. */
export class MainWidget extends DrawWidget {
  readonly #views: MainViews;

  constructor(rootContainer: HTMLElement, pane: DrawOwner, createViews: (widget: DrawWidget) => MainViews) {
    super(rootContainer, pane);
    this.#views = createViews(this);
    for (const view of this.#views.overlay) this.addChild(view);
  }

  /** What lies beneath learns that the pointer has left it. */
  protected override consumedByChild(
    name: PointerEventName,
    event: ChartPointerEvent,
    beneath: Eventful[],
  ): void {
    if (name !== 'mouseMoveEvent') return;
    const cursor = this.getForceCursor();
    for (const view of beneath) view.onEvent(name, event);
    this.setForceCursor(cursor);
  }

  override getName() {
    return WidgetNameConstants.MAIN;
  }

  protected override updateMain(ctx: CanvasRenderingContext2D): void {
    this.drawViews(ctx, this.#views.main);
  }

  protected override updateOverlay(ctx: CanvasRenderingContext2D): void {
    this.drawViews(ctx, this.#views.overlay);
  }
}
