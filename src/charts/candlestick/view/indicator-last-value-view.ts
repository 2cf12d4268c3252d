import type { YAxis } from '../axis/axis-contract';
import { axisText } from '../axis/axis-text';
import type { Indicator, Widget } from '../contract';
import { drawText } from '../figures/text';
import { eachFigures } from '../indicators/indicator-figures';
import { View } from './view';
import { labelLevel, yAxisLabelPlace } from './y-axis-view';

/** The newest value of every figure, on the axis it is drawn against. */
export class IndicatorLastValueView extends View {
  readonly #yAxis: YAxis & { getIndicators(): Indicator[] };

  constructor(widget: Widget, yAxis: YAxis & { getIndicators(): Indicator[] }) {
    super(widget);
    this.#yAxis = yAxis;
  }

  protected override drawImp(ctx: CanvasRenderingContext2D): void {
    const store = this.getWidget().getPane().getChart().getChartStore();
    const { indicator: styles } = store.getStyles();
    if (!styles.lastValueMark.show) return;
    const lastIndex = store.getDataList().length - 1;
    const bounding = this.getWidget().getBounding();
    const place = yAxisLabelPlace(this.#yAxis, bounding);
    for (const indicator of this.#yAxis.getIndicators()) {
      if (!indicator.visible) continue;
      const row = indicator.result[lastIndex];
      eachFigures(indicator, lastIndex, store.getBarSpace(), styles, ({ key }, { color }) => {
        const value = row?.[key];
        if (typeof value !== 'number' || !Number.isFinite(value)) return;
        const text = axisText(
          this.#yAxis,
          store,
          value,
          indicator.precision,
          indicator.shouldFormatBigNumber,
        );
        const y = labelLevel(this.#yAxis.convertToNicePixel(value), bounding, styles.lastValueMark.text);
        const label = { ...styles.lastValueMark.text, backgroundColor: color };
        drawText(ctx, { ...place, y, text, baseline: 'middle' }, label);
      });
    }
  }
}
