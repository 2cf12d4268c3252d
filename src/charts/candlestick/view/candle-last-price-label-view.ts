import { textWidth } from '@/charts/surface/text-width';
import type { YAxis } from '../axis/axis-contract';
import { axisText } from '../axis/axis-text';
import { SymbolDefaultPrecisionConstants } from '../constants';
import type { Widget } from '../contract';
import { drawText } from '../figures/text';
import { getCompareColor } from '../styles/compare-color';
import type { BarColor, TextStyle } from '../styles/style-types';
import { fontOf } from '../utils/fonts';
import { View } from './view';
import { labelLevel, yAxisLabelPlace } from './y-axis-view';

type Label = { text: string; y: number; style: Omit<TextStyle, 'backgroundColor'>; background: BarColor };

/** The last price on its axis, with further texts of the host above and below it. */
export class CandleLastPriceLabelView extends View {
  readonly #yAxis: YAxis;

  constructor(widget: Widget, yAxis: YAxis) {
    super(widget);
    this.#yAxis = yAxis;
  }

  protected override drawImp(ctx: CanvasRenderingContext2D): void {
    const store = this.getWidget().getPane().getChart().getChartStore();
    const { show, last } = store.getStyles().candle.priceMark;
    const bars = store.getDataList();
    const current = bars.at(-1);
    if (!show || !last.show || !last.text.show || !current) return;
    const precision = store.getSymbol()?.pricePrecision ?? SymbolDefaultPrecisionConstants.PRICE;
    const bounding = this.getWidget().getBounding();
    const y = labelLevel(this.#yAxis.convertToNicePixel(current.close), bounding, last.text);
    const text = axisText(this.#yAxis, store, current.close, precision);
    const labels: Label[] = [{ text, y, style: last.text, background: last.text.backgroundColor }];
    let top = y - last.text.size / 2 - last.text.paddingTop;
    let bottom = y + last.text.size / 2 + last.text.paddingBottom;
    last.extendTexts.forEach((style, index) => {
      const words = store.getInnerFormatter().formatExtendText({ type: 'last_price', data: current, index });
      if (!style.show || words === '') return;
      const height = style.paddingTop + style.size + style.paddingBottom;
      const isAbove = style.position === 'above_price';
      const centre = isAbove
        ? top - style.paddingBottom - style.size / 2
        : bottom + style.paddingTop + style.size / 2;
      if (isAbove) top -= height;
      else bottom += height;
      labels.push({ text: words, y: centre, style, background: style.backgroundColor });
    });
    const width = Math.max(
      ...labels.map(
        ({ text, style }) => style.paddingLeft + textWidth(text, fontOf(style)) + style.paddingRight,
      ),
    );
    const place = yAxisLabelPlace(this.#yAxis, bounding);
    for (const { text, y, style, background } of labels) {
      const backgroundColor = getCompareColor({ prev: bars.at(-2), current }, last, background);
      drawText(ctx, { ...place, y, text, width, baseline: 'middle' }, { ...style, backgroundColor });
    }
  }
}
