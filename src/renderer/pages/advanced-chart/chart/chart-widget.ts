import type { ChartImp } from '@/charts/candlestick/chart';
import type { OverlayEvent } from '@/charts/candlestick/contract';
import { dispose, init } from '@/charts/candlestick/init';
import { isFateUnknown } from '@/http/client/api-error';
import { CHART_FREQ_PERIOD, type ChartFreq } from '@/shared-core/calendar/chart-timeframes';
import { DAY_MS, SECOND_MS, utcMidnight } from '@/shared-core/clock';
import {
  BAR_SPACE_MAX,
  BAR_SPACE_MIN,
  CANDLE_CHART_OPTIONS,
  CHART_RIGHT_OFFSET,
} from '../../../shared/candles/chart/chart-constants';
import { candleWidth } from '../../../shared/candles/chart/chart-viewport';
import { registerExtensions } from '../../../shared/candles/chart/register-extensions';
import { createKlineLoader } from '../../../shared/candles/loader/kline-loader';
import type { KlineBar, KlineLoaderSnapshot, KlineSeries } from '../../../shared/candles/loader/kline-series';
import { errorText } from '../../../shared/candles/loader/live-feed';
import type { HoveredSource, SnapshotSource } from '../../../shared/candles/values/kline-price';
import { createValueSource, type ValueSource } from '../../../shared/candles/values/value-source';
import { pendingSeries, seriesOf, symbolKey } from '../feed/chart-symbol';
import type { ZentDatafeed } from '../feed/datafeed';
import type { TradingViewStorageAdapter } from '../storage/storage-adapter';
import { type ChartSight, SightSeeker, type Wish } from './chart-sight';
import { ChartDrawings } from './drawings';
import { daysOfTimeframe, freqWithRoom, getTimeframeByFreq, type Timeframe } from './timeframes';

export interface ChartWidgetOptions {
  readonly container: HTMLElement;
  readonly datafeed: ZentDatafeed;
  readonly adapter: TradingViewStorageAdapter;
  readonly symbol: string;
  readonly freq: ChartFreq;
  readonly layoutId: string | undefined;
  /** As an earlier chart of the same place left it. */
  readonly sight: ChartSight | undefined;
  readonly onDrawingMenu: (id: string, event: OverlayEvent) => void;
  /** The chart has taken a longer period, in which it has room for the range that the user has chosen. */
  readonly onFreqChange: (freq: ChartFreq) => void;
  /** Something could not be stored. */
  readonly onStorageError: (error: unknown) => void;
}

export interface ChartWidget {
  readonly chart: ChartImp;
  readonly drawings: ChartDrawings;
  /** What is on the chart; between the choice of a contract and the service's answer a series without a name. */
  readonly series: ValueSource<KlineSeries>;
  readonly snapshots: SnapshotSource;
  readonly hovered: HoveredSource;
  readonly show: (symbol: string, freq: ChartFreq) => void;
  readonly setLayout: (layoutId: string | undefined) => void;
  readonly showTimeframe: (timeframe: Timeframe) => void;
  readonly retry: () => void;
  /** Fetches what may be missing at the end, where the user looks stays. */
  readonly refresh: () => void;
  /** Undefined: nobody has seen any bars yet. */
  readonly getSight: () => ChartSight | undefined;
  readonly remove: () => void;
}

/** Candles no narrower than this, in pixels, unless the user wants to see more of them. */
const READABLE_BAR_SPACE = 3;

/** So long after a contract's description did not come it is asked for again. */
const RETRY_MS = 10 * SECOND_MS;

/** Half of a date on the time axis, in pixels. */
const TICK_ROOM = 20;

function requireChart(chart: ChartImp | null): ChartImp {
  if (!chart) throw new Error('图表没有可用的容器');
  return chart;
}

/** A chart of any contract in an element, with its bars, its live prices and the user's drawings. */
export function createChartWidget(options: ChartWidgetOptions): ChartWidget {
  const { container, datafeed, adapter } = options;
  registerExtensions();
  const chart = requireChart(init(container, CANDLE_CHART_OPTIONS));
  const seeker = new SightSeeker(chart);
  chart.setLayoutOptions({ barSpaceLimit: { min: BAR_SPACE_MIN, max: BAR_SPACE_MAX } });
  chart.setOffsetRightDistance(CHART_RIGHT_OFFSET);

  chart.overrideXAxis({
    // The times to come are not known, and at the edges there is no room for a whole one.
    createTicks: ({ defaultTicks, bounding }) =>
      defaultTicks.filter(
        ({ value, coord }) =>
          Number(value) <= (chart.getDataList().at(-1)?.timestamp ?? 0) &&
          coord > TICK_ROOM &&
          coord < bounding.width - TICK_ROOM,
      ),
  });

  const series = createValueSource(pendingSeries(options.freq));
  const snapshots = createValueSource<KlineLoaderSnapshot | null>(null);
  const hovered = createValueSource<KlineBar | null>(null);
  let { symbol, freq, layoutId } = options;
  /** The choice whose answer counts. */
  let choice = {};
  /** A range that was chosen while no bars were there. */
  let laterRange: Timeframe | null = null;

  const publish = (news: KlineLoaderSnapshot) => {
    // The series without a name has bars neither now nor later.
    if (news.input.ticker !== '') snapshots.publish(news);
  };

  const drawings = new ChartDrawings({
    chart,
    adapter,
    onMenu: options.onDrawingMenu,
    onError: options.onStorageError,
    timeOnChart(timestamp) {
      if (freq !== '1D' || timestamp % DAY_MS === 0) return timestamp;
      const hours = datafeed.hoursOf(series.getSnapshot());
      return utcMidnight(hours?.tradingDayOf(timestamp) ?? timestamp);
    },
  });

  const onLoaded = () => {
    seeker.follow();
    drawings.show(symbolKey(symbol), layoutId);
    if (laterRange) showTimeframe(laterRange);
  };
  const { loader, stop, refresh } = createKlineLoader(series.getSnapshot, datafeed, publish, onLoaded);
  chart.setDataLoader(loader);

  function showSeries(next: KlineSeries): void {
    series.publish(next);
    hovered.publish(null);
    const { ticker, pricePrecision } = next;
    chart.setSymbol({ ticker, pricePrecision, volumePrecision: 0 });
  }

  /** The new name stands there at once, without the bars and prices of the one before. */
  async function resolve(): Promise<void> {
    const mine = {};
    choice = mine;
    drawings.hide();
    const pending = pendingSeries(freq);
    showSeries(pending);
    const report = (error: string | null) =>
      snapshots.publish({ input: pending, loading: error === null, error, bar: null, quote: null });
    report(null);
    try {
      const info = await datafeed.resolveSymbol(symbol);
      if (choice === mine) showSeries(seriesOf(info, symbol, freq));
    } catch (error) {
      if (choice !== mine) return;
      report(errorText(error));
      if (isFateUnknown(error)) setTimeout(() => choice === mine && void resolve(), RETRY_MS);
    }
  }

  chart.subscribeAction('onVisibleRangeChange', () =>
    queueMicrotask(() => {
      seeker.follow();
      drawings.arrangeOlder();
    }),
  );
  // Under a resting pointer, too, the running bar goes on.
  const tellPointedAt = () => {
    const { paneId, kLineData } = chart.getChartStore().getCrosshair();
    hovered.publish(paneId === undefined ? null : ((kLineData as KlineBar | undefined) ?? null));
  };
  chart.subscribeAction('onCrosshairChange', tellPointedAt);
  chart.subscribeAction('onLayout', tellPointedAt);

  const open = (wish: Wish) => {
    laterRange = null;
    chart.setPeriod({ ...CHART_FREQ_PERIOD[freq] });
    void resolve();
    seeker.want(wish);
  };
  const usualSight = (): Wish => ({
    kind: 'days',
    days: daysOfTimeframe(getTimeframeByFreq(freq)),
    leastSpace: READABLE_BAR_SPACE,
  });
  open(options.sight ? { kind: 'sight', sight: options.sight } : usualSight());

  function showTimeframe(id: Timeframe): void {
    const days = daysOfTimeframe(id);
    const wish: Wish = { kind: 'days', days, leastSpace: BAR_SPACE_MIN };
    const end = chart.getDataList().at(-1)?.timestamp;
    laterRange = end === undefined ? id : null;
    const hours = datafeed.hoursOf(series.getSnapshot());
    const room = (candleWidth(chart) - CHART_RIGHT_OFFSET) / BAR_SPACE_MIN;
    const next = end !== undefined && hours ? freqWithRoom(freq, room, { days, end, hours }) : freq;
    if (next === freq) {
      seeker.want(wish);
      return;
    }
    freq = next;
    open(wish);
    options.onFreqChange(next);
  }

  return {
    chart,
    drawings,
    series,
    snapshots,
    hovered,
    show(nextSymbol, nextFreq) {
      if (nextSymbol === symbol && nextFreq === freq) return;
      symbol = nextSymbol;
      freq = nextFreq;
      open(usualSight());
    },
    setLayout(next) {
      if (next === layoutId) return;
      layoutId = next;
      drawings.show(symbolKey(symbol), layoutId);
    },
    showTimeframe,
    retry: () => void resolve(),
    refresh,
    getSight: () => seeker.read(),
    remove() {
      choice = {};
      stop();
      dispose(chart);
    },
  };
}
