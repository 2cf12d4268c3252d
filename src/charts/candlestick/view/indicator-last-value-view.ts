import { isFiniteNumber } from '@/shared-core/format/numbers';
import type { YAxis } from '../axis/axis-contract';
import { axisText } from '../axis/axis-text';
import type { Indicator } from '../contract';
import { drawText } from '../figures/text';
import { eachFigures } from '../indicators/indicator-figures';
import { type Band, bandAt, labelLevel, yAxisLabelPlace } from './axis-label';
import { AxisLabelView } from './axis-label-view';

/** The newest value of every figure, on the axis it is drawn against. */
export class IndicatorLastValueView extends AxisLabelView<YAxis & { getIndicators(): Indicator[] }> {
  override getCovered(): Band[] {
    const store = this.getWidget().getPane().getChart().getChartStore();
    const { lastValueMark } = store.getStyles().indicator;
    if (!lastValueMark.show) return [];
    const lastIndex = store.getDataList().length - 1;
    return this.#getShownIndicators().flatMap(({ figures, result }) =>
      figures.flatMap(({ type, key }) => {
        const value = result[lastIndex]?.[key];
        return type && isFiniteNumber(value) ? bandAt(this.#levelOf(value), lastValueMark.text) : [];
      }),
    );
  }

  #getShownIndicators(): Indicator[] {
    return this.yAxis.getIndicators().filter(({ visible }) => visible);
  }

  #levelOf(value: number): number {
    const { text } = this.getWidget().getPane().getChart().getStyles().indicator.lastValueMark;
    return labelLevel(this.yAxis.convertToNicePixel(value), this.getWidget().getBounding(), text);
  }

  protected override drawImp(ctx: CanvasRenderingContext2D): void {
    const store = this.getWidget().getPane().getChart().getChartStore();
    const { indicator: styles } = store.getStyles();
    if (!styles.lastValueMark.show) return;
    const lastIndex = store.getDataList().length - 1;
    const place = yAxisLabelPlace(this.yAxis, this.getWidget().getBounding());
    for (const indicator of this.#getShownIndicators()) {
      const { precision, shouldFormatBigNumber } = indicator;
      const row = indicator.result[lastIndex];
      eachFigures(indicator, lastIndex, store.getBarSpace(), styles, ({ key }, { color }) => {
        const value = row?.[key];
        if (!isFiniteNumber(value)) return;
        const text = axisText(this.yAxis, store, value, precision, shouldFormatBigNumber);
        const y = this.#levelOf(value);
        const label = { ...this.withFigure(y, styles.lastValueMark.text), backgroundColor: color };
        drawText(ctx, { ...place, y, text, baseline: 'middle' }, label);
      });
    }
  }
}
