import type { YAxis } from '../axis/axis-contract';
import { axisText } from '../axis/axis-text';
import type { YAxisHooks } from '../axis/y-axis-template';
import { SymbolDefaultPrecisionConstants } from '../constants';
import type { Indicator, Widget } from '../contract';
import { drawText } from '../figures/text';
import { PeriodTypeCrosshairTooltipFormat } from '../time/formats';
import { type Band, bandAt, timeLabel, yAxisLabelPlace } from './axis-label';
import { View } from './view';

type ValueAxis = YAxis & {
  isForPrices(): boolean;
  getIndicators(): Indicator[];
  createTicks?: YAxisHooks['createTicks'] | undefined;
};

/** The value at the pointer's height, on each axis of its pane. */
export class CrosshairHorizontalLabelView extends View {
  readonly #yAxis: ValueAxis;

  constructor(widget: Widget, yAxis: ValueAxis) {
    super(widget);
    this.#yAxis = yAxis;
  }

  /** What its label covers of the axis. */
  getCovered(): Band[] {
    const y = this.#getLevel();
    const { text } = this.getWidget().getPane().getChart().getStyles().crosshair.horizontal;
    return y === undefined ? [] : [bandAt(y, text)];
  }

  #getLevel(): number | undefined {
    const pane = this.getWidget().getPane();
    const { y, paneId } = pane.getChart().getChartStore().getCrosshair();
    const { show, horizontal } = pane.getChart().getStyles().crosshair;
    const isShown = show && horizontal.show && horizontal.text.show && paneId === pane.getId();
    // A scale that is kept from writing its figures has none for the pointer either.
    const isSilent = this.#yAxis.createTicks !== undefined && this.#yAxis.getTicks().length === 0;
    return isShown && !isSilent ? y : undefined;
  }

  protected override drawImp(ctx: CanvasRenderingContext2D): void {
    const y = this.#getLevel();
    if (y === undefined) return;
    const store = this.getWidget().getPane().getChart().getChartStore();
    const value = this.#yAxis.convertFromPixel(y);
    const indicators = this.#yAxis.getIndicators();
    const precision = this.#yAxis.isForPrices()
      ? (store.getSymbol()?.pricePrecision ?? SymbolDefaultPrecisionConstants.PRICE)
      : Math.max(0, ...indicators.map((one) => one.precision));
    const abbreviate = !this.#yAxis.isForPrices() && indicators.some((one) => one.shouldFormatBigNumber);
    const text = axisText(this.#yAxis, store, value, precision, abbreviate);
    const place = yAxisLabelPlace(this.#yAxis, this.getWidget().getBounding());
    drawText(ctx, { ...place, y, text, baseline: 'middle' }, store.getStyles().crosshair.horizontal.text);
  }
}

/** The time of the bar under the pointer, whatever pane it is in. */
export class CrosshairVerticalLabelView extends View {
  /** What its label covers of the axis. */
  getCovered(): Band[] {
    const label = this.#getLabel();
    return label ? [label.band] : [];
  }

  #getLabel() {
    const store = this.getWidget().getPane().getChart().getChartStore();
    const { paneId, realX, timestamp } = store.getCrosshair();
    const { show, vertical } = store.getStyles().crosshair;
    const isShown = show && vertical.show && vertical.text.show;
    if (paneId === undefined || realX === undefined || timestamp === undefined || !isShown) return undefined;
    const template = PeriodTypeCrosshairTooltipFormat[store.getPeriod()?.type ?? 'day'];
    const text = store.getInnerFormatter().formatDate(timestamp, template, 'crosshair');
    return timeLabel(realX, text, vertical.text, this.getWidget().getBounding());
  }

  protected override drawImp(ctx: CanvasRenderingContext2D): void {
    const label = this.#getLabel();
    const { text } = this.getWidget().getPane().getChart().getStyles().crosshair.vertical;
    if (label) drawText(ctx, label.attrs, text);
  }
}
