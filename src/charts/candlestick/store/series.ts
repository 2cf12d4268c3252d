import type { Bar, ChartSymbol, Period, VisibleRange } from '../bar';
import { SymbolDefaultPrecisionConstants } from '../constants';
import { type DataLoader, LoadState, type LoadType, type MoreBars } from './data-loader';

type SeriesNeeds = {
  relayout: () => void;
  symbolChanged: () => void;
  /** The bars are gone; others may follow. */
  barsDropped: () => void;
  /** So many bars came at once; then `barsChanged` follows, unless there were none. */
  barsLoaded: (type: LoadType, count: number) => void;
  /** Calls `add`, which puts the next bar behind the last. */
  barBegins: (add: () => void) => void;
  barsChanged: () => void;
};

/** The bars of one symbol and period, as their loader brings them. */
export function createSeries(needs: SeriesNeeds) {
  const load = new LoadState();
  let bars: Bar[] = [];
  let symbol: ChartSymbol | null = null;
  let period: Period | null = null;

  function dropBars(): void {
    load.forget();
    bars = [];
    needs.barsDropped();
  }

  function addBars(more: Bar[], type: LoadType, announced?: MoreBars): void {
    if (type === 'init') {
      dropBars();
      bars = more;
    } else bars = type === 'forward' ? [...more, ...bars] : [...bars, ...more];
    needs.barsLoaded(type, more.length);
    load.announce(type, announced);
    if (type === 'init' || more.length > 0) needs.barsChanged();
  }

  /** The running bar as it now is, the next one, or the one before it as it really ended. */
  function updateBar(bar: Bar): void {
    const { length } = bars;
    const held = [length - 1, length - 2].find((index) => bars[index]?.timestamp === bar.timestamp);
    // In the same list: whoever holds on to it need not start anew at every tick.
    if (held !== undefined) bars[held] = bar;
    else if (bar.timestamp < (bars[length - 1]?.timestamp ?? 0)) return;
    else needs.barBegins(() => bars.push(bar));
    needs.barsChanged();
  }

  function requestBars(type: LoadType): void {
    if (!symbol || !period) return;
    const series = { symbol, period };
    const outermost = type === 'init' ? undefined : type === 'forward' ? bars[0] : bars.at(-1);
    load.load(type, series, outermost?.timestamp ?? null, (more, announced) => {
      addBars(more, type, announced);
      if (type === 'init') load.subscribe(series, updateBar);
    });
  }

  function resetData(change?: () => void): void {
    load.reset();
    change?.();
    dropBars();
    needs.relayout();
    requestBars('init');
  }

  return {
    resetData: () => resetData(),

    getSymbol: () => symbol,
    setSymbol(value: Partial<ChartSymbol> & { ticker: string }): void {
      resetData(() => {
        symbol = {
          pricePrecision: SymbolDefaultPrecisionConstants.PRICE,
          volumePrecision: SymbolDefaultPrecisionConstants.VOLUME,
          ...symbol,
          ...value,
        };
        needs.symbolChanged();
      });
    },

    getPeriod: () => period,
    setPeriod(value: Period): void {
      resetData(() => {
        period = value;
      });
    },

    setDataLoader(loader: DataLoader): void {
      resetData(() => {
        load.loader = loader;
      });
    },

    getDataList: (): readonly Bar[] => bars,
    getDataByDataIndex: (index: number) => bars[index] ?? null,

    /** Asks for what lies beyond the bars when they are in view to their end. */
    loadMoreAround({ from, to }: VisibleRange): void {
      if (from === 0 && load.more.forward) requestBars('forward');
      else if (to === bars.length && load.more.backward) requestBars('backward');
    },

    releaseSeries(): void {
      load.reset();
      dropBars();
    },
  };
}
