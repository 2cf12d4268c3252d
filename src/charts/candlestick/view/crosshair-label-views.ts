import { textWidth } from '@/charts/surface/text-width';
import type { YAxis } from '../axis/axis-contract';
import { axisText } from '../axis/axis-text';
import { SymbolDefaultPrecisionConstants } from '../constants';
import type { Indicator, Widget } from '../contract';
import { drawText } from '../figures/text';
import { PeriodTypeCrosshairTooltipFormat } from '../time/formats';
import { fontOf } from '../utils/fonts';
import { yAxisLabelPlace } from './axis-label';
import { View } from './view';

type ValueAxis = YAxis & { isForPrices(): boolean; getIndicators(): Indicator[] };

/** The value at the pointer's height, on each axis of its pane. */
export class CrosshairHorizontalLabelView extends View {
  readonly #yAxis: ValueAxis;

  constructor(widget: Widget, yAxis: ValueAxis) {
    super(widget);
    this.#yAxis = yAxis;
  }

  protected override drawImp(ctx: CanvasRenderingContext2D): void {
    const pane = this.getWidget().getPane();
    const store = pane.getChart().getChartStore();
    const { y, paneId } = store.getCrosshair();
    const { show, horizontal } = store.getStyles().crosshair;
    if (y === undefined || paneId !== pane.getId() || !show || !horizontal.show || !horizontal.text.show)
      return;
    const value = this.#yAxis.convertFromPixel(y);
    const indicators = this.#yAxis.getIndicators();
    const precision = this.#yAxis.isForPrices()
      ? (store.getSymbol()?.pricePrecision ?? SymbolDefaultPrecisionConstants.PRICE)
      : Math.max(0, ...indicators.map((one) => one.precision));
    const abbreviate = !this.#yAxis.isForPrices() && indicators.some((one) => one.shouldFormatBigNumber);
    const text = axisText(this.#yAxis, store, value, precision, abbreviate);
    const place = yAxisLabelPlace(this.#yAxis, this.getWidget().getBounding());
    drawText(ctx, { ...place, y, text, baseline: 'middle' }, horizontal.text);
  }
}

/** The time of the bar under the pointer, whatever pane it is in. */
export class CrosshairVerticalLabelView extends View {
  protected override drawImp(ctx: CanvasRenderingContext2D): void {
    const store = this.getWidget().getPane().getChart().getChartStore();
    const { paneId, realX, timestamp } = store.getCrosshair();
    const { show, vertical } = store.getStyles().crosshair;
    const isShown = show && vertical.show && vertical.text.show;
    if (paneId === undefined || realX === undefined || timestamp === undefined || !isShown) return;
    const style = vertical.text;
    const template = PeriodTypeCrosshairTooltipFormat[store.getPeriod()?.type ?? 'day'];
    const text = store.getInnerFormatter().formatDate(timestamp, template, 'crosshair');
    const half = textWidth(text, fontOf(style)) / 2;
    const { width } = this.getWidget().getBounding();
    const place =
      realX - half - style.paddingLeft < 0
        ? ({ x: 0, align: 'left' } as const)
        : realX + half + style.paddingRight > width
          ? ({ x: width, align: 'right' } as const)
          : ({ x: realX, align: 'center' } as const);
    drawText(ctx, { ...place, y: 0, text, baseline: 'top' }, style);
  }
}
