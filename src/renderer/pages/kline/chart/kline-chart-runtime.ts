import type { VisibleRange } from '@/charts/candlestick/bar';
import type { ChartImp } from '@/charts/candlestick/chart';
import { PaneIdConstants } from '@/charts/candlestick/constants';
import { dispose, init } from '@/charts/candlestick/init';
import { CANDLE_CHART_OPTIONS, CHART_RIGHT_OFFSET } from '../../../shared/candles/chart/chart-constants';
import {
  candleWidth,
  fitChartToLoadedBars,
  shouldEnableChartScroll,
  syncChartViewport,
} from '../../../shared/candles/chart/chart-viewport';
import { registerExtensions } from '../../../shared/candles/chart/register-extensions';
import { resetChartYAxis } from '../../../shared/candles/chart/sync-atmv';
import { createKlineLoader } from '../../../shared/candles/loader/kline-loader';
import type { KlineLoaderSnapshot, KlineSeries } from '../../../shared/candles/loader/kline-series';
import type { LiveFeedServices } from '../../../shared/candles/loader/live-feed';
import { getChartPeriod } from '../../../shared/candles/settings/chart-periods';
import { type ChartKeepsake, drawAgain, lookAgain, takeKeepsake } from './chart-keepsake';
import { isOnYAxis, NOWHERE, type PointedAt, pointedAt } from './chart-pointer';
import { withFirstBarTime } from './first-time-tick';

interface KlineChartEvents {
  readonly getPriceTick: () => number;
  /** The first load has settled, well or not. */
  readonly onSettled: () => void;
  readonly onSnapshot: (snapshot: KlineLoaderSnapshot) => void;
  readonly onPointer: (at: PointedAt) => void;
  /** Whether the prices' axis follows what is on screen. */
  readonly onAutoScale: (on: boolean) => void;
}

const symbolOf = ({ ticker, pricePrecision }: KlineSeries) => ({
  ticker,
  pricePrecision,
  volumePrecision: 0,
});

/** A chart in its element, with its bars. It shows all of them until the user zooms. */
export class KlineChartRuntime {
  readonly chart: ChartImp;
  readonly #container: HTMLElement;
  readonly #events: KlineChartEvents;
  readonly #stopLoader: () => void;
  readonly #refresh: () => boolean;
  readonly #listeners = new AbortController();
  #series: KlineSeries;
  #hasUserZoomed = false;
  #fitted = { width: 0, count: 0 };
  #isAutoScaled = true;
  /** From an earlier view of the same series, until its bars are there. */
  #keepsake: ChartKeepsake | undefined;
  /** Drawings on indicators: a new view gets those after its first bars. */
  #waiting: ChartKeepsake['drawings'] = [];
  /** The bars that it showed, until the user moves on: its axes take their room only after the first layout. */
  #sight: ChartKeepsake['zoom'];
  /** Where a pointer rests on the chart: what lies under it changes when the chart does. */
  #pointer: PointerEvent | null = null;
  #isDisposed = false;

  constructor(
    container: HTMLElement,
    series: KlineSeries,
    services: LiveFeedServices,
    events: KlineChartEvents,
    keepsake?: ChartKeepsake,
  ) {
    this.#keepsake = keepsake;
    registerExtensions();
    const chart = init(container, CANDLE_CHART_OPTIONS);
    if (!chart) throw new Error('The chart has no element');
    this.chart = chart;
    this.#container = container;
    this.#series = series;
    this.#events = events;
    chart.setScrollEnabled(false);
    chart.subscribeAction('onZoom', this.#onZoom);
    chart.subscribeAction('onVisibleRangeChange', this.#onRange);
    chart.subscribeAction('onLayout', this.#onLayout);
    chart.overrideXAxis({
      createTicks: ({ defaultTicks, bounding }) =>
        withFirstBarTime(chart, defaultTicks, bounding.width, this.#series.freq === '1D'),
    });
    chart.setSymbol(symbolOf(series));
    chart.setPeriod(getChartPeriod(series.freq));
    chart.setMaxOffsetLeftDistance(0);
    chart.setMaxOffsetRightDistance(CHART_RIGHT_OFFSET);
    chart.setOffsetRightDistance(CHART_RIGHT_OFFSET);

    const { loader, stop, refresh } = createKlineLoader(
      () => this.#series,
      services,
      this.#onSnapshot,
      // Where nothing is traded no news will follow.
      () => this.#restore(),
    );
    this.#stopLoader = stop;
    this.#refresh = refresh;
    chart.setDataLoader(loader);
    const { signal } = this.#listeners;
    container.addEventListener('pointermove', this.#onPointerMove, { signal });
    container.addEventListener('dblclick', this.#onDoubleClick, { signal });
    const leave = () => {
      this.#pointer = null;
    };
    const moveOn = () => {
      this.#sight = undefined;
    };
    for (const name of ['pointerdown', 'wheel']) {
      container.addEventListener(name, moveOn, { signal, capture: true, passive: true });
    }
    for (const name of ['pointerleave', 'pointerdown']) container.addEventListener(name, leave, { signal });
  }

  setSeries(series: KlineSeries): void {
    const previous = this.#series;
    if (series === previous) return;
    this.#series = series;
    this.#events.onPointer(NOWHERE);
    const isOtherSymbol =
      series.ticker !== previous.ticker || series.pricePrecision !== previous.pricePrecision;
    const isOtherPeriod = series.freq !== previous.freq;
    const { drawings } = this.takeKeepsake();
    this.#keepsake = isOtherSymbol || isOtherPeriod ? undefined : { drawings };
    this.#waiting = [];
    this.#sight = undefined;
    this.chart.removeOverlay();
    if (isOtherSymbol) this.chart.setSymbol(symbolOf(series));
    if (isOtherPeriod) this.chart.setPeriod(getChartPeriod(series.freq));
    if (!isOtherSymbol && !isOtherPeriod) this.chart.resetData();
  }

  /** Bars that are there stay until newer ones have come. */
  retry(): void {
    if (!this.#refresh()) this.chart.resetData();
  }

  takeKeepsake(): ChartKeepsake {
    if (this.#keepsake) return this.#keepsake;
    const { drawings, ...look } = takeKeepsake(this.chart, this.#hasUserZoomed);
    return { ...look, drawings: [...drawings, ...this.#waiting] };
  }

  dispose(): void {
    this.#isDisposed = true;
    this.#stopLoader();
    this.#listeners.abort();
    dispose(this.chart);
  }

  readonly #onSnapshot = (snapshot: KlineLoaderSnapshot): void => {
    if (this.#isDisposed) return;
    if (snapshot.loading) {
      this.#hasUserZoomed = false;
      this.#fitted = { width: 0, count: 0 };
      this.chart.setScrollEnabled(false);
    } else {
      this.#restore();
      this.#events.onSettled();
    }
    this.#events.onSnapshot(snapshot);
  };

  #restore(): void {
    this.#keepFit();
    const keepsake = this.#keepsake;
    if (!keepsake || this.chart.getDataList().length === 0) return;
    this.#keepsake = undefined;
    this.#draw(keepsake.drawings);
    if (!keepsake.zoom) return;
    this.#hasUserZoomed = true;
    this.#sight = keepsake.zoom;
    lookAgain(this.chart, keepsake.zoom);
  }

  #draw(drawings: ChartKeepsake['drawings']): void {
    const [firstBar] = this.chart.getDataList();
    if (firstBar)
      this.#waiting = drawings.filter((drawing) => !drawAgain(this.chart, drawing, firstBar.timestamp));
  }

  /** After more bars or another width. What the user has zoomed into stays. */
  readonly #keepFit = (): void => {
    if (this.#isDisposed) return;
    const width = candleWidth(this.chart);
    const count = this.chart.getDataList().length;
    const { width: fittedWidth, count: fittedCount } = this.#fitted;
    if (width === fittedWidth && count === fittedCount) return;
    if (this.#hasUserZoomed) {
      if (width !== fittedWidth && this.#sight) lookAgain(this.chart, this.#sight);
      else if (width !== fittedWidth) syncChartViewport(this.chart);
      this.#fitted = { width, count };
    } else if (fitChartToLoadedBars(this.chart)) {
      this.#fitted = { width, count };
      this.chart.setScrollEnabled(false);
    }
  };

  readonly #onZoom = (): void => {
    this.#hasUserZoomed = true;
    syncChartViewport(this.chart);
    this.#onRange(this.chart.getVisibleRange());
  };

  readonly #onRange = (range: VisibleRange): void => {
    const count = this.chart.getDataList().length;
    this.chart.setScrollEnabled(shouldEnableChartScroll(range, count, this.#hasUserZoomed));
    // The widths are known when the layout that is now under way is done, still before it is drawn.
    if (!this.#hasUserZoomed && count > 0) queueMicrotask(this.#keepFit);
  };

  readonly #onLayout = (): void => {
    this.#keepFit();
    if (this.#waiting.length > 0) this.#draw(this.#waiting);
    this.#tellPointedAt();
    const axes = this.chart.getYAxes({ paneId: PaneIdConstants.CANDLE });
    const isAutoScaled = axes.every((axis) => axis.getAutoCalcTickFlag());
    if (isAutoScaled === this.#isAutoScaled) return;
    this.#isAutoScaled = isAutoScaled;
    this.#events.onAutoScale(isAutoScaled);
  };

  readonly #onPointerMove = (event: PointerEvent): void => {
    this.#pointer = event.buttons === 0 ? event : null;
    if (this.#pointer) this.#tellPointedAt();
    else this.#events.onPointer(NOWHERE);
  };

  #tellPointedAt(): void {
    if (!this.#pointer) return;
    const at = pointedAt(this.chart, this.#container, this.#pointer, this.#events.getPriceTick());
    if (at) this.#events.onPointer(at);
  }

  readonly #onDoubleClick = (event: MouseEvent): void => {
    if (isOnYAxis(this.chart, event)) resetChartYAxis(this.chart, this.#series.hideVolume);
  };
}
