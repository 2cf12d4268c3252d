import { textWidth } from '@/charts/surface/text-width';
import type { Bounding } from '../bar';
import { PaneIdConstants, SymbolDefaultPrecisionConstants, TICK_COUNT } from '../constants';
import type { Indicator, Pane, Widget } from '../contract';
import { fontOf } from '../utils/fonts';
import { AxisImp, linearRange } from './axis';
import type { AxisRange, AxisTick, YAxis } from './axis-contract';
import { groupedText } from './axis-text';
import { measureYAxis } from './measure-y-axis';
import { SettledWidth } from './settled-width';
import { levelStep, tickValues } from './tick-step';
import { valueBounds } from './value-bounds';
import type { YAxisHooks, YAxisRequest, YAxisTemplate } from './y-axis-template';

type YAxisPane = Pane & { getYAxisWidgetById(id: string): Widget | null };

type Ends = readonly [from: number, to: number];

const DEFAULT_INDICATOR_PRECISION = 4;
const same = (value: number) => value;
const plainText = (value: number, precision: number) => Number(value).toFixed(precision);

export class YAxisImp extends AxisImp implements YAxis {
  readonly #pane: YAxisPane;
  readonly #settledWidth = new SettledWidth();
  id = '';
  paneId = '';
  name = '';
  reverse = false;
  inside = false;
  position: 'left' | 'right' = 'right';
  gap = { top: 0.2, bottom: 0.1 };
  createRange: YAxisHooks['createRange'] = ({ defaultRange }) => defaultRange;
  minSpan: YAxisHooks['minSpan'] = (precision) => 10 ** -precision;
  valueToRealValue: YAxisHooks['valueToRealValue'] = same;
  realValueToDisplayValue: YAxisHooks['realValueToDisplayValue'] = same;
  displayValueToRealValue: YAxisHooks['displayValueToRealValue'] = same;
  realValueToValue: YAxisHooks['realValueToValue'] = same;
  displayValueToText: YAxisHooks['displayValueToText'] = plainText;
  createTicks: YAxisHooks['createTicks'] | undefined;

  constructor(pane: YAxisPane, template: YAxisTemplate) {
    super();
    this.#pane = pane;
    this.override(template);
  }

  override({ id, name, gap, ...settings }: YAxisRequest): void {
    if (id && !this.id) this.id = id;
    if (name && !this.name) this.name = name;
    Object.assign(this.gap, gap);
    for (const [key, value] of Object.entries(settings)) {
      if (value !== undefined) (this as Record<string, unknown>)[key] = value;
    }
  }

  getParent(): YAxisPane {
    return this.#pane;
  }

  getBounding(): Readonly<Bounding> {
    return (this.#pane.getYAxisWidgetById(this.id) ?? this.#pane.getMainWidget()).getBounding();
  }

  isInCandle(): boolean {
    return this.#pane.getId() === PaneIdConstants.CANDLE;
  }

  isFromZero(): boolean {
    return this.position === 'left' ? this.inside : !this.inside;
  }

  /** Whether its values are the candles' prices, not only those of some indicator. */
  isForPrices(): boolean {
    return this.isInCandle() && (this.#pane.isDefaultYAxis(this.id) || this.#pane.isManualYAxis(this.id));
  }

  /** A manual axis also covers what is drawn against the default one. */
  getIndicators(): Indicator[] {
    const defaultId = this.#pane.isManualYAxis(this.id) ? this.#pane.getDefaultYAxisId() : this.id;
    return this.#pane
      .getChart()
      .getChartStore()
      .getIndicatorsByPaneId(this.#pane.getId())
      .filter(({ yAxisId }) => yAxisId === this.id || yAxisId === defaultId);
  }

  /** Decimals of its labels. */
  getPrecision(): number {
    if (this.isForPrices()) return this.getPricePrecision();
    return Math.max(0, ...this.getIndicators().map(({ precision }) => precision));
  }

  getPricePrecision(): number {
    return this.#pane.getChart().getSymbol()?.pricePrecision ?? SymbolDefaultPrecisionConstants.PRICE;
  }

  protected override createRangeImp(): AxisRange {
    const store = this.#pane.getChart().getChartStore();
    const indicators = this.getIndicators();
    const withCandles =
      this.isForPrices() || (!this.isInCandle() && indicators.some((one) => one.shouldOhlc));
    const { min, max, minValue, maxValue } = valueBounds(store, indicators, {
      withCandles,
      isForPrices: this.isForPrices(),
    });
    const defaultRange = linearRange(min, max);
    const base = this.createRange({ chart: store, paneId: this.#pane.getId(), defaultRange });
    let { realFrom, realTo } = base;
    const minSpan = this.minSpan(this.#rangePrecision(indicators));
    if (realFrom === realTo || base.realRange < minSpan) {
      const keepFrom = realFrom === minValue;
      const keepTo = realTo === maxValue;
      if (!keepFrom) realFrom -= (keepTo ? TICK_COUNT : TICK_COUNT / 2) * minSpan;
      if (!keepTo) realTo += (keepFrom ? TICK_COUNT : TICK_COUNT / 2) * minSpan;
    }
    const { height } = this.getBounding();
    const share = (gap: number) => (gap >= 1 ? (height > 0 ? gap / height : 0) : gap);
    const realRange = realTo - realFrom;
    return this.rangeOfReal(
      realFrom - realRange * share(this.gap.bottom),
      realTo + realRange * share(this.gap.top),
      base,
    );
  }

  protected override keepRange(range: AxisRange): AxisRange {
    const chart = this.#pane.getChart().getChartStore();
    const { from, to } = range;
    const base = this.createRange({ chart, paneId: this.#pane.getId(), defaultRange: linearRange(from, to) });
    return chart.getDataList().length > 0 && base.realRange > 0 ? this.rangeOfValues(from, to, base) : range;
  }

  /** The range between two real values, in all three spaces. */
  rangeOfReal(realFrom: number, realTo: number, base: AxisRange): AxisRange {
    const toValue = (real: number) => this.realValueToValue(real, { range: base });
    return this.#rangeOf([toValue(realFrom), toValue(realTo)], [realFrom, realTo], base);
  }

  /** The range between two values, in all three spaces. */
  rangeOfValues(from: number, to: number, base: AxisRange): AxisRange {
    const toReal = (value: number) => this.valueToRealValue(value, { range: base });
    return this.#rangeOf([from, to], [toReal(from), toReal(to)], base);
  }

  #rangeOf([from, to]: Ends, [realFrom, realTo]: Ends, base: AxisRange): AxisRange {
    const displayFrom = this.realValueToDisplayValue(realFrom, { range: base });
    const displayTo = this.realValueToDisplayValue(realTo, { range: base });
    return {
      from,
      to,
      range: to - from,
      realFrom,
      realTo,
      realRange: realTo - realFrom,
      displayFrom,
      displayTo,
      displayRange: displayTo - displayFrom,
    };
  }

  /** The least real span the axis may show. */
  getMinSpan(): number {
    return this.minSpan(this.#rangePrecision(this.getIndicators()));
  }

  #rangePrecision(indicators: Indicator[]): number {
    const least = Math.min(...indicators.map(({ precision }) => precision));
    if (this.isInCandle()) return Math.min(this.getPricePrecision(), least);
    return Number.isFinite(least) ? least : DEFAULT_INDICATOR_PRECISION;
  }

  protected override createTicksImp(): AxisTick[] {
    const store = this.#pane.getChart().getChartStore();
    const range = this.getRange();
    const { height } = this.getBounding();
    const { size } = store.getStyles().yAxis.tickText;
    const precision = this.getPrecision();
    const abbreviate = !this.isForPrices() && this.getIndicators().some((one) => one.shouldFormatBigNumber);
    const context = { range };
    // A level between two prices would read as one of them.
    const priceStep = this.displayValueToText === plainText ? 10 ** -precision : this.minSpan(precision);
    const leastStep = abbreviate ? 0 : priceStep;
    const ticks: AxisTick[] = [];
    for (const value of tickValues(
      range.displayFrom,
      range.displayTo,
      Math.max(levelStep(range.displayRange, height, size * 2), leastStep),
    )) {
      const real = this.displayValueToRealValue(Number(value), context);
      const coord = this.convertToPixel(this.realValueToValue(real, context));
      if (coord <= size || coord >= height - size) continue;
      const last = ticks.at(-1);
      if (last && Math.abs(last.coord - coord) <= size * 2) continue;
      const text = abbreviate
        ? store.getInnerFormatter().formatBigNumber(value)
        : this.displayValueToText(Number(value), precision);
      ticks.push({ text: groupedText(store, text), coord, value });
    }
    return this.createTicks?.({ range, bounding: this.getBounding(), defaultTicks: ticks }) ?? ticks;
  }

  /** The width it wants. */
  getAutoSize(): number {
    const { size, tickText } = this.#pane.getChart().getStyles().yAxis;
    if (size !== 'auto') return size;
    const font = fontOf(tickText);
    const widestTick = Math.max(0, ...this.getTicks().map(({ text }) => textWidth(text, font)));
    return this.#settledWidth.settle(measureYAxis(this, this.#pane.getChart(), widestTick));
  }

  convertToPixel(value: number): number {
    return this.toPixels()(value);
  }

  toPixels(): (value: number) => number {
    const range = this.getRange();
    const context = { range };
    const { valueToRealValue, reverse } = this;
    const { height } = this.getBounding();
    const scale = height / range.realRange;
    return (value) => {
      const pixel = (valueToRealValue(value, context) - range.realFrom) * scale;
      return Math.round(reverse ? pixel : height - pixel);
    };
  }

  convertFromPixel(pixel: number): number {
    const range = this.getRange();
    const { height } = this.getBounding();
    const rate = this.reverse ? pixel / height : 1 - pixel / height;
    return this.realValueToValue(rate * range.realRange + range.realFrom, { range });
  }

  /** A price that has left the axis is told of near the edge; any other stands where it is. */
  convertToNicePixel(value: number): number {
    const { height } = this.getBounding();
    const pixel = this.convertToPixel(value);
    if (pixel >= 0 && pixel <= height) return pixel;
    return Math.round(pixel < 0 ? height * 0.05 : height * 0.98);
  }
}
