import { WidgetNameConstants } from '../constants';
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
