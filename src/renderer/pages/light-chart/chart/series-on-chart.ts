import type { CanvasChart } from '@/charts/canvas/canvas-chart';
import type { Bar, LinePoint } from '@/charts/canvas/contract';
import type { PriceLineApi } from '@/charts/canvas/price-line-controller';
import { MAIN_PANE_ID } from '@/charts/canvas/scene/chart-geometry';
import type { SeriesHandle } from '@/charts/canvas/scene/series';
import { formatNumber } from '@/shared-core/format/numbers';
import type { LightChartSeriesStyle } from '@/shared-core/series/light-chart-modes';
import { getCssVarColor } from '@/ui/colors';
import type { ChartBar } from '../../../shared/candles/loader/bars-feed';
import { isLiveChange } from '../../../shared/canvas-chart/is-live-change';
import type { VolatilityKind } from '../data/volatility-feed';
import { OPEN_INTEREST_COLOR } from './indicators';

type Points = readonly LinePoint[];
type Shown<Item> = { handle: SeriesHandle<Item>; of: readonly unknown[] };

const MAIN_WEIGHT = 5;
const SKEW_WEIGHT = 1;
const VOLATILITY_SCALE = 'volatility';
const COLOR_NAMES = ['--zent-iv', '--zent-rv', '--zent-skew', '--muted-foreground'] as const;
type ColorName = (typeof COLOR_NAMES)[number];

const twoDecimals = (value: number) => formatNumber(value, 2);
const percent = { format: (value: number) => `${twoDecimals(value)}%` };
const plain = { format: twoDecimals };

/** With each price only the last point changes; all others stay what they are. */
function bring<Item, Source>(
  shown: Shown<Item> | undefined,
  source: readonly Source[],
  toItem: (one: Source) => Item,
): void {
  if (!shown || shown.of === source) return;
  const isLive = isLiveChange(shown.of, source);
  shown.of = source;
  if (isLive) shown.handle.updateData(toItem(source.at(-1)!));
  else shown.handle.setData(source.map(toItem));
}

const toLine = ({ time, close: value }: ChartBar): LinePoint => ({ time, value });
const toOpenInterest = ({ time, openInterest }: ChartBar): LinePoint =>
  openInterest === undefined ? { time } : { time, value: openInterest };
const itself = <Item>(item: Item): Item => item;

/** The page's series on its chart, whose axis is kept by the chart's own, empty series. */
export class SeriesOnChart {
  readonly #chart: CanvasChart;
  readonly #baseValue: () => number | undefined;
  readonly #colors = new Map<ColorName, string>();
  #style: LightChartSeriesStyle | undefined;
  #lastPrice = 0;
  #line: Shown<LinePoint> | undefined;
  #candles: Shown<Bar> | undefined;
  #volume: Shown<Bar> | undefined;
  #openInterest: Shown<LinePoint> | undefined;
  readonly #volatilities = new Map<VolatilityKind, Shown<LinePoint>>();
  #zero: PriceLineApi | undefined;

  /** The line changes its colour at the base value. */
  constructor(chart: CanvasChart, baseValue: () => number | undefined) {
    this.#chart = chart;
    this.#baseValue = baseValue;
    this.readColors();
  }

  /** After the theme has changed. */
  readColors(): void {
    for (const name of COLOR_NAMES) this.#colors.set(name, getCssVarColor(name));
    const color = this.#color('--muted-foreground');
    this.#zero?.applyOptions({ color, labelColor: color });
  }

  showBars(bars: readonly ChartBar[], style: LightChartSeriesStyle, withOpenInterest: boolean): void {
    this.#volume ??= this.#open(
      this.#chart.series.addHistogram({
        id: 'volume',
        name: '成交量',
        scale: 'overlay',
        valueSource: 'volume',
        priceScale: { scaleMargins: { top: 0.9, bottom: 0 }, interaction: 'auto-only' },
        zOrder: 0,
      }),
    );
    this.#lastPrice = bars.at(-1)?.close ?? 0;
    if (style !== this.#style) this.#begin(style);
    if (withOpenInterest !== (this.#openInterest !== undefined)) this.#toggleOpenInterest();
    bring(this.#volume, bars, itself);
    bring(this.#openInterest, bars, toOpenInterest);
    bring(this.#candles, bars, itself);
    bring(this.#line, bars, toLine);
  }

  /** Without points it is switched off. */
  showVolatility(kind: VolatilityKind, points: Points | undefined): void {
    const shown = this.#volatilities.get(kind);
    if (!points) {
      shown?.handle.remove();
      this.#volatilities.delete(kind);
      if (kind === 'skew') this.#zero = undefined;
      return;
    }
    if (!shown) this.#volatilities.set(kind, this.#open(this.#addVolatility(kind)));
    bring(this.#volatilities.get(kind), points, itself);
  }

  #color(name: ColorName): string {
    return this.#colors.get(name) ?? '';
  }
  #open<Item>(handle: SeriesHandle<Item>): Shown<Item> {
    return { handle, of: [] };
  }

  #begin(style: LightChartSeriesStyle): void {
    this.#style = style;
    this.#line?.handle.remove();
    this.#candles?.handle.remove();
    this.#line = undefined;
    this.#candles = undefined;
    const { series } = this.#chart;
    const lastValue = { lineVisible: 'ahead', labelVisible: true, color: () => this.#lastColor() } as const;
    // Over the volume, and below the volatilities, which may be there already.
    const price = { id: 'right', name: '价格', zOrder: 1 } as const;
    if (style === 'candlestick') {
      this.#candles = this.#open(series.addCandlestick({ ...price, lastValue }));
    } else {
      const baselinePrice = this.#baseValue;
      this.#line = this.#open(
        series.addBaseline({ ...price, baselinePrice, lastValue: { ...lastValue, markerVisible: true } }),
      );
    }
  }

  /** Red above the base value, green below it. */
  #lastColor(): string {
    const { up, down } = this.#chart.getTheme().series;
    return this.#lastPrice < (this.#baseValue() ?? 0) ? down.body : up.body;
  }

  #toggleOpenInterest(): void {
    if (this.#openInterest) {
      this.#openInterest.handle.remove();
      this.#openInterest = undefined;
      return;
    }
    this.#openInterest = this.#open(
      this.#chart.series.addLine({
        id: 'openInterest',
        name: '持仓量',
        scale: 'overlay',
        color: OPEN_INTEREST_COLOR,
        lineWidth: 1,
        priceScale: { scaleMargins: { top: 0.85, bottom: 0 }, interaction: 'auto-only' },
      }),
    );
  }

  #addVolatility(kind: VolatilityKind): SeriesHandle<LinePoint> {
    const { series, panes, priceScales } = this.#chart;
    const line = { id: kind, lineWidth: 2, smooth: true, crosshairMarkerVisible: true } as const;
    const lastValue = { lineVisible: 'ahead', labelVisible: true, markerVisible: true } as const;
    if (kind === 'skew') {
      const skew = series.addLine({
        ...line,
        name: '偏度',
        pane: 'new',
        color: () => this.#color('--zent-skew'),
        priceScale: { formatter: plain },
        lastValue,
      });
      const pane = series.list().find(({ id }) => id === skew.id);
      panes.setHeightWeight(MAIN_PANE_ID, MAIN_WEIGHT);
      if (pane) panes.setHeightWeight(pane.paneId, SKEW_WEIGHT);
      this.#zero = skew.createPriceLine({
        price: 0,
        lineStyle: 'dotted',
        color: this.#color('--muted-foreground'),
        includeInAutoscale: true,
      });
      return skew;
    }
    // Both are read on one axis, which goes with the last of them.
    if (!priceScales.list().some(({ id }) => id === VOLATILITY_SCALE))
      priceScales.add({
        id: VOLATILITY_SCALE,
        paneId: MAIN_PANE_ID,
        position: 'overlay',
        formatter: percent,
      });
    return kind === 'rv'
      ? series.addLine({
          ...line,
          name: '实波',
          scale: VOLATILITY_SCALE,
          color: () => this.#color('--zent-rv'),
          lastValue: { labelVisible: true, markerVisible: true },
        })
      : series.addLine({
          ...line,
          name: '平值隐波',
          scale: VOLATILITY_SCALE,
          color: () => this.#color('--zent-iv'),
          lastValue,
        });
  }
}
