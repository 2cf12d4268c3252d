import { CancelledError } from '@tanstack/react-query';
import { formatTime, SECOND_MS } from '@/shared-core/clock';
import { Listeners } from '@/shared-core/listeners';
import { everySecond } from '../../../ground/window/second-hand';
import {
  getRefreshControlState,
  isRefreshLive,
  type RefreshControlState,
  remainingCooldown,
} from './refresh-state';

export interface RefreshOptions {
  /** Seconds from the end of an automatic refresh to the next. */
  interval: number;
  /** Seconds between refreshes by hand. */
  cooldown: number;
  onRefresh: () => Promise<unknown>;
  checkTradingHours: () => boolean;
  /** Whether the first automatic refresh comes at once. */
  autoStartImmediately: boolean;
  /** Off where nobody sees the countdown: then only a change of the trading hours is told. */
  trackCountdown: boolean;
  onUnavailable?: () => void;
  onError?: (error: unknown) => void;
}

/**
 * Refreshes data while the market is open, by itself or by hand. The trading hours are looked at every second, so
 * that a view that nobody touches goes on after the lunch break.
 */
export class RefreshSchedule {
  readonly #options: () => RefreshOptions;
  readonly #listeners = new Listeners<void>();
  #loading = false;
  #auto = false;
  /** The user's choice, or the first open market, has decided about the automatic refresh. */
  #decided = false;
  #open: boolean;
  #lastRefresh = 0;
  #lastManual = 0;
  #next = 0;
  #now = Date.now();
  #state: RefreshControlState;

  constructor(options: () => RefreshOptions) {
    this.#options = options;
    this.#open = options().checkTradingHours();
    this.#state = this.#describe();
  }

  readonly getState = (): RefreshControlState => this.#state;

  readonly subscribe = (listener: () => void): (() => void) => this.#listeners.add(listener);

  /** Runs until the returned function is called. */
  start(): () => void {
    this.#tick();
    return everySecond(() => this.#tick());
  }

  readonly refresh = async (): Promise<void> => {
    if (this.#auto) return;
    const { checkTradingHours, cooldown, onUnavailable } = this.#options();
    if (!checkTradingHours()) onUnavailable?.();
    else if (remainingCooldown(this.#lastManual, cooldown, Date.now()) === 0) await this.#run('manual');
  };

  readonly toggleAuto = (): void => {
    this.#decided = true;
    if (this.#auto) {
      this.#auto = false;
      this.#next = 0;
    } else if (this.#options().checkTradingHours()) this.#startAuto(true);
    else this.#options().onUnavailable?.();
    this.#tick();
    this.#publish();
  };

  #startAuto(immediately: boolean): void {
    const now = Date.now();
    this.#auto = true;
    this.#next =
      immediately && !isRefreshLive(this.#lastRefresh, now)
        ? now
        : now + this.#options().interval * SECOND_MS;
  }

  #tick(): void {
    const { checkTradingHours, autoStartImmediately, trackCountdown } = this.#options();
    const wasOpen = this.#open;
    this.#open = checkTradingHours();
    if (this.#open && !this.#decided) {
      this.#decided = true;
      this.#startAuto(autoStartImmediately);
    }
    const isDue = this.#open && Date.now() >= this.#next;
    // The last minute before a break belongs to the data, too.
    const hasJustClosed = wasOpen && !this.#open;
    if (this.#auto && (isDue || hasJustClosed)) void this.#run('auto');
    if (trackCountdown || wasOpen !== this.#open) this.#publish();
  }

  async #run(source: 'manual' | 'auto'): Promise<void> {
    if (this.#loading) return;
    this.#loading = true;
    this.#publish();
    try {
      await this.#options().onRefresh();
      this.#lastRefresh = Date.now();
      if (source === 'manual') this.#lastManual = this.#lastRefresh;
    } catch (error) {
      // Whoever leaves the page calls its request off.
      if (!(error instanceof CancelledError)) this.#options().onError?.(error);
    } finally {
      this.#loading = false;
      if (this.#auto) this.#next = Date.now() + this.#options().interval * SECOND_MS;
      this.#publish();
    }
  }

  #describe(): RefreshControlState {
    return getRefreshControlState({
      cooldownDuration: this.#options().cooldown,
      isAutoEnabled: this.#auto,
      isTradingHours: this.#open,
      lastManualRefreshTimestamp: this.#lastManual,
      lastRefreshTime: this.#lastRefresh > 0 ? formatTime(this.#lastRefresh, 'HH:mm:ss') : '',
      lastRefreshTimestamp: this.#lastRefresh,
      loading: this.#loading,
      nextAutoRefreshTimestamp: this.#next,
      nowTimestamp: this.#now,
    });
  }

  /** Tells of a state only when it reads differently. */
  #publish(): void {
    this.#now = Date.now();
    const state = this.#describe();
    if (JSON.stringify(state) === JSON.stringify(this.#state)) return;
    this.#state = state;
    this.#listeners.notify();
  }
}
