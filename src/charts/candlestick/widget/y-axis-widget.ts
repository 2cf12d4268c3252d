import type { YAxisImp } from '../axis/y-axis';
import { WidgetNameConstants } from '../constants';
import { OverlayYAxisView } from '../drawings/axis-overlay-views';
import { CandleLastPriceLabelView } from '../view/candle-last-price-label-view';
import { CrosshairHorizontalLabelView } from '../view/crosshair-label-views';
import { IndicatorLastValueView } from '../view/indicator-last-value-view';
import { YAxisView } from '../view/y-axis-view';
import { type DrawOwner, DrawWidget } from './draw-widget';

export class YAxisWidget extends DrawWidget {
  readonly #yAxis: YAxisImp;
  readonly #axisView: YAxisView;
  readonly #lastPrice: CandleLastPriceLabelView;
  readonly #lastValues: IndicatorLastValueView;
  readonly #crosshair: CrosshairHorizontalLabelView;
  readonly #drawings = new OverlayYAxisView(this);

  constructor(rootContainer: HTMLElement, pane: DrawOwner, yAxis: YAxisImp) {
    super(rootContainer, pane);
    this.#yAxis = yAxis;
    this.#axisView = new YAxisView(this, yAxis, () =>
      [...this.#getLabelViews(), ...this.#getUpperViews()].flatMap((view) => view.getCovered()),
    );
    const getUpper = () => this.#getUpperViews().flatMap((view) => view.getCovered());
    this.#lastPrice = new CandleLastPriceLabelView(this, yAxis, getUpper);
    this.#lastValues = new IndicatorLastValueView(this, yAxis, getUpper, () =>
      yAxis.isForPrices() ? this.#lastPrice.getCovered() : [],
    );
    this.#crosshair = new CrosshairHorizontalLabelView(this, yAxis);
    this.addChild(this.#drawings);
    this.setCursor('ns-resize');
  }

  override getName() {
    return WidgetNameConstants.Y_AXIS;
  }

  getAxisComponent(): YAxisImp {
    return this.#yAxis;
  }

  protected override updateMain(ctx: CanvasRenderingContext2D): void {
    this.drawViews(ctx, [this.#axisView, ...this.#getLabelViews()]);
  }

  #getLabelViews() {
    return this.#yAxis.isForPrices() ? [this.#lastValues, this.#lastPrice] : [this.#lastValues];
  }

  #getUpperViews() {
    return this.getPane().isDefaultYAxis(this.#yAxis.id)
      ? [this.#drawings, this.#crosshair]
      : [this.#crosshair];
  }

  protected override isMainOutdated(): boolean {
    return [this.#axisView, ...this.#getLabelViews()].some((view) => view.isOutdated());
  }

  protected override hasOverlay(): boolean {
    const { paneId } = this.getPane().getChart().getChartStore().getCrosshair();
    return paneId === this.getPane().getId() || this.#drawings.hasDrawings();
  }

  protected override updateOverlay(ctx: CanvasRenderingContext2D): void {
    this.drawViews(ctx, this.#getUpperViews());
  }
}
