import os from 'node:os';
import type { FeedbackNotification } from '@/bridge';
import { findWatchedStops } from '@/ctp-trading/orders/count-watched-stops';
import { hasTradedBetween } from '@/ctp-trading/orders/product-hours';
import type { ConditionalOrder } from '@/ctp-trading/records/conditional-order';
import type { LoginAccount } from '@/ctp-trading/requests/session';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import { dayCode, formatTime, MINUTE_MS, SECOND_MS } from '@/shared-core/clock';
import { URGENT_NOTICE } from '../feedback/trading-feedback';

const LOOK_MS = 10 * SECOND_MS;
/** A busy computer comes late to a look, but not by that much. */
const SLEEP_MS = MINUTE_MS;

interface Look {
  /** Goes on while the computer sleeps, and whatever becomes of its clock. */
  readonly uptimeMs: number;
  readonly account: LoginAccount | undefined;
  readonly tradingDay: string;
  readonly stops: readonly ConditionalOrder[];
}

/** Nobody watches stop orders while the computer sleeps, and the gateway doesn't notice: tells the user afterwards. */
export class SleepWatch {
  readonly #store: TradingStore;
  readonly #publishFeedback: (notification: FeedbackNotification) => void;
  readonly #login: { readonly account: LoginAccount | undefined };
  readonly #timer: ReturnType<typeof setInterval>;
  #last: Look;

  constructor(
    store: TradingStore,
    publishFeedback: (notification: FeedbackNotification) => void,
    login: { readonly account: LoginAccount | undefined },
  ) {
    this.#store = store;
    this.#publishFeedback = publishFeedback;
    this.#login = login;
    this.#last = this.#look();
    this.#timer = setInterval(() => {
      const before = this.#last;
      this.#last = this.#look();
      const goneMs = this.#last.uptimeMs - before.uptimeMs;
      if (goneMs > SLEEP_MS) this.#tellSleep(before, goneMs);
    }, LOOK_MS);
  }

  dispose(): void {
    clearInterval(this.#timer);
  }

  #look(): Look {
    const state = this.#store.getState();
    return {
      uptimeMs: os.uptime() * SECOND_MS,
      account: this.#login.account,
      tradingDay: state.tradingDay,
      // The user knows of a session that is away.
      stops: state.isLoggedIn ? findWatchedStops(state) : [],
    };
  }

  #tellSleep({ account, tradingDay, stops }: Look, goneMs: number): void {
    const until = Date.now();
    const from = until - goneMs;
    // It was awake for one look's length of that, at the beginning, the end or both.
    const hasTraded = ({ instrumentId }: ConditionalOrder) =>
      hasTradedBetween(instrumentId, tradingDay, from + LOOK_MS, until - LOOK_MS);
    if (!account || !stops.some(hasTraded)) return;
    const format = dayCode(from) === dayCode(until) ? 'HH:mm' : 'MM-DD HH:mm';
    const period = `${formatTime(from, format)} 至 ${formatTime(until, format)}`;
    this.#publishFeedback({
      ...URGENT_NOTICE,
      title: '条件单曾暂停监控',
      description: `${account.userId}：电脑休眠，${period} 期间 ${stops.length} 个条件单未监控，请核对持仓`,
    });
  }
}
