import { WidgetNameConstants } from '../constants';
import { OverlayXAxisView } from '../drawings/axis-overlay-views';
import { CrosshairVerticalLabelView } from '../view/crosshair-label-views';
import { XAxisView } from '../view/x-axis-view';
import { type DrawOwner, DrawWidget } from './draw-widget';

export class XAxisWidget extends DrawWidget {
  readonly #drawings = new OverlayXAxisView(this);
  readonly #crosshair = new CrosshairVerticalLabelView(this);
  readonly #axisView = new XAxisView(this, () => [
    ...this.#drawings.getCovered(),
    ...this.#crosshair.getCovered(),
  ]);

  constructor(rootContainer: HTMLElement, pane: DrawOwner) {
    super(rootContainer, pane);
    this.addChild(this.#drawings);
    this.setCursor('ew-resize');
  }

  override getName() {
    return WidgetNameConstants.X_AXIS;
  }

  protected override updateMain(ctx: CanvasRenderingContext2D): void {
    this.drawViews(ctx, [this.#axisView]);
  }

  protected override isMainOutdated(): boolean {
    return this.#axisView.isOutdated();
  }

  protected override hasOverlay(): boolean {
    const { paneId } = this.getPane().getChart().getChartStore().getCrosshair();
    return paneId !== undefined || this.#drawings.hasDrawings();
  }

  protected override updateOverlay(ctx: CanvasRenderingContext2D): void {
    this.drawViews(ctx, [this.#drawings, this.#crosshair]);
  }
}
