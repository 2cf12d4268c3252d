import type { Bar, Crosshair } from '@/charts/candlestick/bar';
import type { ChartImp } from '@/charts/candlestick/chart';
import { PaneIdConstants } from '@/charts/candlestick/constants';
import { dispose, init } from '@/charts/candlestick/init';
import {
  ATMV_Y_AXIS_ID,
  ATMV_Y_AXIS_NAME,
  CANDLE_CHART_OPTIONS,
  KLINE_INDICATORS,
} from '../../../shared/candles/chart/chart-constants';
import { registerExtensions } from '../../../shared/candles/chart/register-extensions';
import { atmvLineStyles, dailyChartStyles } from './chart-styles';
import { type DailyBar, findNewBars } from './daily-bars';
import { getLegendDataFromCrosshair } from './legend';

const ATMV_AXIS = {
  paneId: PaneIdConstants.CANDLE,
  id: ATMV_Y_AXIS_ID,
  name: ATMV_Y_AXIS_NAME,
  displayValueToText: (value: number) => `${value.toFixed(2)}%`,
};
const VOLUME_PANE_ID = 'volume_pane';

/** Three months have room in a narrow window. */
const BAR_SPACE = 6;
const RIGHT_SPACE = 24;
/** Left of it a date would be cut off. */
const LEFT_SPACE = 24;

/** The candles of a contract's days with their volume, and over them its volatility on a scale of its own. */
export class DailyChart {
  readonly #chart: ChartImp;
  readonly #onHover: (bar: DailyBar | null) => void;
  #bars: readonly DailyBar[] = [];
  #hasAtmvScale = true;
  /** Takes the running day while the chart shows these bars. */
  #push: ((bar: Bar) => void) | null = null;

  constructor(container: HTMLElement, priceDecimals: number, onHover: (bar: DailyBar | null) => void) {
    registerExtensions();
    const chart = init(container, CANDLE_CHART_OPTIONS);
    if (!chart) throw new Error('The chart has no element');
    this.#chart = chart;
    this.#onHover = onHover;
    chart.setSymbol({ ticker: 'underlying-series', pricePrecision: priceDecimals, volumePrecision: 0 });
    chart.setPeriod({ type: 'day', span: 1 });
    chart.setBarSpace(BAR_SPACE);
    chart.setOffsetRightDistance(RIGHT_SPACE);
    // The days to come are not known: holidays are among them.
    chart.overrideXAxis({
      createTicks: ({ defaultTicks }) =>
        defaultTicks.filter(
          ({ value, coord }) => coord > LEFT_SPACE && Number(value) <= (this.#bars.at(-1)?.timestamp ?? 0),
        ),
    });
    const { id: yAxisId, paneId } = ATMV_AXIS;
    chart.createIndicator({ name: KLINE_INDICATORS.atmv, paneId, yAxisId });
    chart.overrideYAxis({ ...ATMV_AXIS, position: 'left' });
    chart.subscribeAction('onCrosshairChange', this.#onCrosshair);
  }

  /** After a change of theme, too. */
  restyle(scheme: 'dark' | 'light'): void {
    this.#chart.setStyles(scheme);
    this.#chart.setStyles(dailyChartStyles());
    this.#chart.overrideIndicator({ name: KLINE_INDICATORS.atmv, styles: atmvLineStyles() });
  }

  /** The volume has a pane of its own, or none. */
  showVolume(isShown: boolean): void {
    const volume = { name: 'VOL', paneId: VOLUME_PANE_ID };
    this.#chart.removeIndicator(volume);
    if (!isShown) return;
    this.#chart.createIndicator(volume);
    this.#chart.setPaneOptions({ id: VOLUME_PANE_ID, height: 72, minHeight: 32 });
  }

  /** Where the user looks at stays when only the running day has changed. */
  setBars(bars: readonly DailyBar[], atmvRange: { min: number; max: number } | null): void {
    this.#chart.overrideIndicator({
      name: KLINE_INDICATORS.atmv,
      minValue: atmvRange?.min ?? null,
      maxValue: atmvRange?.max ?? null,
    });
    this.#showAtmvScale(atmvRange !== null);
    const changed = this.#push && findNewBars(this.#bars, bars);
    this.#bars = bars;
    if (changed) {
      for (const bar of changed) this.#push?.(bar);
      return;
    }
    this.#push = null;
    this.#chart.setDataLoader({
      getBars: ({ callback }) => callback([...this.#bars], false),
      subscribeBar: ({ callback }) => {
        this.#push = callback;
      },
    });
  }

  /** Products without options have none; the axis keeps its place. */
  #showAtmvScale(isShown: boolean): void {
    if (isShown === this.#hasAtmvScale) return;
    this.#hasAtmvScale = isShown;
    this.#chart.overrideYAxis({
      ...ATMV_AXIS,
      createTicks: ({ defaultTicks }) => (isShown ? defaultTicks : []),
    });
  }

  dispose(): void {
    this.#chart.unsubscribeAction('onCrosshairChange', this.#onCrosshair);
    dispose(this.#chart);
  }

  readonly #onCrosshair = (crosshair: Crosshair): void =>
    this.#onHover(getLegendDataFromCrosshair(this.#chart, crosshair, this.#bars));
}
