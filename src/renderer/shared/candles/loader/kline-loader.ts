import type { DataLoader } from '@/charts/candlestick/store/data-loader';
import { SECOND_MS } from '@/shared-core/clock';
import type { KlineBar, KlineLoaderSnapshot, KlineSeries } from './kline-series';
import { errorText, LiveFeed, type LiveFeedServices } from './live-feed';
import type { KlineHistory } from './load-history';

/** The pause after so many failures in a row. */
const retryPause = (failures: number) => Math.min(2 ** failures, 30) * SECOND_MS;

/** One load, and the live bars after it. */
interface KlineLoadRun {
  series: KlineSeries;
  /** Answers the chart's request; once. */
  finish: (bars: KlineBar[]) => void;
  retry?: ReturnType<typeof setTimeout>;
  loaded?: { history: KlineHistory; at: number };
  feed?: LiveFeed;
}

function once<T>(answer: (value: T) => void): (value: T) => void {
  let isAnswered = false;
  return (value) => {
    if (isAnswered) return;
    isAnswered = true;
    answer(value);
  };
}

/** Feeds a chart with the bars of whatever series the widget shows. */
export function createKlineLoader(
  readInput: () => KlineSeries,
  services: LiveFeedServices,
  publish: (snapshot: KlineLoaderSnapshot) => void,
  onInitLoaded?: () => void,
): { loader: DataLoader; stop: () => void; refresh: () => boolean } {
  let current: KlineLoadRun | null = null;

  const report = ({ series }: KlineLoadRun, news: Partial<KlineLoaderSnapshot>) =>
    publish({ input: series, loading: false, error: null, bar: null, quote: null, ...news });

  const stop = () => {
    const run = current;
    current = null;
    run?.feed?.stop();
    clearTimeout(run?.retry);
    run?.finish([]);
  };

  /** The chart's request stays open until there are bars: a failed load is tried again by itself. */
  const load = async (run: KlineLoadRun, failures = 0) => {
    // Symbol and period often change together: only the last of such requests goes out.
    await Promise.resolve();
    if (run !== current) return;
    const { series } = run;
    const at = (services.now?.() ?? Date.now()).valueOf();
    try {
      const history = series.ticker ? await services.load(series) : { bars: [], hours: null };
      if (run !== current) return;
      run.loaded = { history, at };
    } catch (error) {
      if (run !== current) return;
      report(run, { error: errorText(error) });
      run.retry = setTimeout(() => void load(run, failures + 1), retryPause(failures + 1));
      return;
    }
    const { bars, late } = run.loaded.history;
    report(run, { bar: bars.at(-1) ?? null });
    run.finish(bars);
    onInitLoaded?.();
    void late?.then(() => run.feed?.redraw(bars));
  };

  /** Stays open like the first request: in a closed market nothing would make the chart ask again. */
  const loadOlder = async (
    run: KlineLoadRun,
    before: number,
    callback: (bars: KlineBar[], more: boolean) => void,
    failures = 0,
  ) => {
    const older = services.loadOlder ? await services.loadOlder(run.series, before).catch(() => null) : [];
    if (older || run !== current) {
      callback(older ?? [], (older?.length ?? 0) > 0);
      return;
    }
    const again = () => void loadOlder(run, before, callback, failures + 1);
    run.retry = setTimeout(again, retryPause(failures + 1));
  };

  const loader: DataLoader = {
    getBars({ type, timestamp, callback }) {
      if (type === 'forward' && current && timestamp !== null) {
        void loadOlder(current, timestamp, callback);
        return;
      }
      // The last bar is the newest.
      if (type !== 'init') {
        callback([], false);
        return;
      }
      stop();
      const hasOlder = services.loadOlder !== undefined;
      const run: KlineLoadRun = {
        series: readInput(),
        finish: once((bars) => callback(bars, { forward: hasOlder && bars.length > 0 })),
      };
      current = run;
      report(run, { loading: true });
      void load(run);
    },
    subscribeBar({ callback }) {
      const run = current;
      if (!run?.loaded || run.feed || !run.series.ticker) return;
      const { history, at } = run.loaded;
      run.feed = new LiveFeed(run.series, history, at, services, callback, (news) => {
        if (run === current) report(run, news);
      });
      run.feed.start();
    },
    unsubscribeBar: stop,
  };
  /** Fetches what is missing behind the bars that are there; false where there are none. */
  const refresh = (): boolean => {
    current?.feed?.refresh();
    return current?.feed !== undefined;
  };
  return { loader, stop, refresh };
}
