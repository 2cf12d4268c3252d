import { textWidth } from '@/charts/surface/text-width';
import { axisText } from '../axis/axis-text';
import { SymbolDefaultPrecisionConstants } from '../constants';
import { drawText } from '../figures/text';
import { getCompareColor } from '../styles/compare-color';
import type { BarColor, TextStyle } from '../styles/style-types';
import { fontOf } from '../utils/fonts';
import { type Band, bandAt, labelLevel, yAxisLabelPlace } from './axis-label';
import { AxisLabelView } from './axis-label-view';

type Label = { text: string; y: number; style: Omit<TextStyle, 'backgroundColor'>; background: BarColor };

/** The last price on its axis, with further texts of the host above and below it. */
export class CandleLastPriceLabelView extends AxisLabelView {
  override getCovered(): Band[] {
    return this.#layOut()?.covered ?? [];
  }

  #layOut(): { labels: Label[]; covered: [Band] } | null {
    const store = this.getWidget().getPane().getChart().getChartStore();
    const { show, last } = store.getStyles().candle.priceMark;
    const current = store.getDataList().at(-1);
    if (!show || !last.show || !last.text.show || !current) return null;
    const precision = store.getSymbol()?.pricePrecision ?? SymbolDefaultPrecisionConstants.PRICE;
    const bounding = this.getWidget().getBounding();
    const y = labelLevel(this.yAxis.convertToNicePixel(current.close), bounding, last.text);
    const text = axisText(this.yAxis, store, current.close, precision);
    const labels: Label[] = [{ text, y, style: last.text, background: last.text.backgroundColor }];
    const covered = bandAt(y, last.text);
    last.extendTexts.forEach((style, index) => {
      const words = store.getInnerFormatter().formatExtendText({ type: 'last_price', data: current, index });
      if (!style.show || words === '') return;
      const height = style.paddingTop + style.size + style.paddingBottom;
      const isAbove = style.position === 'above_price';
      const centre = isAbove
        ? covered.from - style.paddingBottom - style.size / 2
        : covered.to + style.paddingTop + style.size / 2;
      if (isAbove) covered.from -= height;
      else covered.to += height;
      labels.push({ text: words, y: centre, style, background: style.backgroundColor });
    });
    return { labels, covered: [covered] };
  }

  protected override drawImp(ctx: CanvasRenderingContext2D): void {
    const { labels } = this.#layOut() ?? {};
    if (!labels) return;
    const store = this.getWidget().getPane().getChart().getChartStore();
    const { last } = store.getStyles().candle.priceMark;
    const bars = store.getDataList();
    const neighbours = { prev: bars.at(-2), current: bars.at(-1) };
    const width = Math.max(
      ...labels.map(
        ({ text, style }) => style.paddingLeft + textWidth(text, fontOf(style)) + style.paddingRight,
      ),
    );
    const place = yAxisLabelPlace(this.yAxis, this.getWidget().getBounding());
    for (const { text, y, style, background } of labels) {
      const backgroundColor = getCompareColor(neighbours, last, background);
      drawText(
        ctx,
        { ...place, y, text, width, baseline: 'middle' },
        { ...this.withFigure(y, style), backgroundColor },
      );
    }
  }
}
