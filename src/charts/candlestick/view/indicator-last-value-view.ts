/*
 * Labels the last value of each visible indicator figure on a y axis. Values become pixel levels,
 * the levels are spread so that labels do not overlap, and the result serves both the drawing and
 * the bands reported as covered. Nothing is kept between calls, so both follow the store's present
 * data and styles.
 */
import { isFiniteNumber } from '@/shared-core/format/numbers';
import type { YAxis } from '../axis/axis-contract';
import { axisText } from '../axis/axis-text';
import type { Indicator, Widget } from '../contract';
import { drawText } from '../figures/text';
import { eachFigures } from '../indicators/indicator-figures';
import { type Band, bandAt, labelLevel, yAxisLabelPlace } from './axis-label';
import { AxisLabelView } from './axis-label-view';
import { spreadLabels } from './spread-labels';

type ValueAxis = YAxis & { getIndicators(): Indicator[] };

/** The newest value of every figure, on the axis it is drawn against. */
export class IndicatorLastValueView extends AxisLabelView<ValueAxis> {
  /**
   * Called anew for each layout, since the last price moves with the data and the axis.
   */
  readonly #getLastPrice: () => Band[];

  /** `getLastPrice` tells where on this axis the last price stands, for which these labels make room. */
  constructor(widget: Widget, yAxis: ValueAxis, getUpper: () => Band[], getLastPrice: () => Band[]) {
    super(widget, yAxis, getUpper);
    this.#getLastPrice = getLastPrice;
  }

  /**
   * Built from the same levels as the drawing, so the bands match the labels; one that found no
   * place covers nothing.
   */
  override getCovered(): Band[] {
    const { lastValueMark } = this.getWidget().getPane().getChart().getStyles().indicator;
    return this.#getLevels().flatMap(({ y }) => (y === undefined ? [] : bandAt(y, lastValueMark.text)));
  }

  #getShownIndicators(): Indicator[] {
    return this.yAxis.getIndicators().filter(({ visible }) => visible);
  }

  /** By indicator and figure; none where there is no room for a label, as in a folded pane. */
  #getLevels(): { indicator: Indicator; key: string; y: number | undefined }[] {
    const pane = this.getWidget().getPane();
    const store = pane.getChart().getChartStore();
    const { show, text } = store.getStyles().indicator.lastValueMark;
    if (!show || pane.isFolded()) return [];
    const bounding = this.getWidget().getBounding();
    // With no data this is -1, which finds no row, so no label comes out.
    const lastIndex = store.getDataList().length - 1;
    const values = this.#getShownIndicators().flatMap((indicator) =>
      indicator.figures.flatMap(({ type, key }) => {
        // A result shorter than the data has no row here, and its figures are left out rather than
        // labelled with an older value.
        const value = indicator.result[lastIndex]?.[key];
        if (!type || !isFiniteNumber(value)) return [];
        return { indicator, key, level: labelLevel(this.yAxis.convertToNicePixel(value), bounding, text) };
      }),
    );
    // The full height of a label, which is the least distance between the middles of two
    // neighbours.
    const size = text.paddingTop + text.size + text.paddingBottom;
    const levels = values.map(({ level }) => level);
    // Places come back in the order of the levels, which lets the next line join them by position.
    // One that did not fit is undefined.
    const places = spreadLabels(levels, size, bounding.height, this.#getLastPrice()[0]);
    return values.map(({ indicator, key }, at) => ({ indicator, key, y: places[at] }));
  }

  protected override drawImp(ctx: CanvasRenderingContext2D): void {
    const store = this.getWidget().getPane().getChart().getChartStore();
    const { indicator: styles } = store.getStyles();
    const levels = this.#getLevels();
    const lastIndex = store.getDataList().length - 1;
    const place = yAxisLabelPlace(this.yAxis, this.getWidget().getBounding());
    // The set gives one pass per indicator, since eachFigures already goes through its figures;
    // going by levels would draw an indicator with three figures three times.
    for (const indicator of new Set(levels.map((level) => level.indicator))) {
      const { precision, shouldFormatBigNumber } = indicator;
      eachFigures(indicator, lastIndex, store.getBarSpace(), styles, ({ key }, { color }) => {
        const value = indicator.result[lastIndex]?.[key];
        const y = levels.find((level) => level.indicator === indicator && level.key === key)?.y;
        if (!isFiniteNumber(value) || y === undefined) return;
        const text = axisText(this.yAxis, store, value, precision, shouldFormatBigNumber);
        // The figure's colour comes last so that it wins over the background of the common label
        // style.
        const label = { ...this.withFigure(y, styles.lastValueMark.text), backgroundColor: color };
        drawText(ctx, { ...place, y, text, baseline: 'middle' }, label);
      });
    }
  }
}
