import type { Bar, ChartSymbol, Period } from '../bar';

/** "forward" asks for bars older than the first, "backward" for newer ones than the last. */
export type LoadType = 'init' | 'forward' | 'backward';
export type MoreBars = boolean | { forward?: boolean; backward?: boolean };

export type DataLoader = {
  /** Answers exactly once, now or later, ascending in time; with an empty list when it fails. */
  getBars(params: {
    type: LoadType;
    symbol: ChartSymbol;
    period: Period;
    /** Of the outermost bar at that end. */
    timestamp: number | null;
    callback: (bars: Bar[], more?: MoreBars) => void;
  }): unknown;
  /** After the first bars: pushes the running bar at every change, the next when it begins, and corrected ones. */
  subscribeBar?(params: { symbol: ChartSymbol; period: Period; callback: (bar: Bar) => void }): void;
  unsubscribeBar?(params: { symbol: ChartSymbol; period: Period }): void;
};

type Series = { symbol: ChartSymbol; period: Period };

/** Keeps one request under way at most, and hears no answer that belongs to another series. */
export class LoadState {
  loader: DataLoader | null = null;
  readonly more = { forward: false, backward: false };
  #request: object | null = null;
  #subscribed: Series | null = null;

  load(
    type: LoadType,
    series: Series,
    timestamp: number | null,
    answered: (bars: Bar[], more?: MoreBars) => void,
  ): void {
    if (this.#request || !this.loader) return;
    const request = {};
    this.#request = request;
    this.loader.getBars({
      type,
      ...series,
      timestamp,
      callback: (bars, more) => {
        if (this.#request !== request) return;
        this.#request = null;
        answered(bars, more);
      },
    });
  }

  announce(type: LoadType, more: MoreBars = false): void {
    const { forward = false, backward = false } =
      typeof more === 'boolean' ? { forward: more, backward: more } : more;
    if (type !== 'backward') this.more.forward = forward;
    if (type !== 'forward') this.more.backward = backward;
  }

  subscribe(series: Series, pushed: (bar: Bar) => void): void {
    this.#subscribed = series;
    this.loader?.subscribeBar?.({
      ...series,
      callback: (bar) => {
        if (this.#subscribed === series) pushed(bar);
      },
    });
  }

  /** Ends the live bars and forgets what is under way. */
  reset(): void {
    const subscribed = this.#subscribed;
    this.#subscribed = null;
    if (subscribed) this.loader?.unsubscribeBar?.(subscribed);
    this.forget();
  }

  forget(): void {
    this.#request = null;
    this.announce('init', false);
  }
}
