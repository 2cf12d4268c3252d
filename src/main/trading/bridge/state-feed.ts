import { setImmediate as nextTurn } from 'node:timers/promises';
import { describeStateChange, type StateUpdate } from '@/ctp-trading/replica/state-update';
import type { TradingState } from '@/ctp-trading/state/trading-state';

/** Brings one window's copy of the trading state up to date, big changes piece by piece. */
export class StateFeed {
  readonly #send: (update: StateUpdate) => void;
  #known: TradingState | undefined;
  #wanted: TradingState | undefined;
  #isSending = false;
  #caughtUp = Promise.resolve();
  #hasEnded = false;

  constructor(send: (update: StateUpdate) => void) {
    this.#send = send;
  }

  /** Completes when the window has this state, or a newer one. */
  publish(state: TradingState): Promise<void> {
    this.#wanted = state;
    if (!this.#isSending) this.#caughtUp = this.#catchUp();
    return this.#caughtUp;
  }

  end(): void {
    this.#hasEnded = true;
  }

  async #catchUp(): Promise<void> {
    this.#isSending = true;
    while (this.#wanted && this.#known !== this.#wanted) {
      const next = this.#wanted;
      for (const update of describeStateChange(this.#known, next)) {
        if (this.#hasEnded) return;
        this.#send(update);
        // Orders and their answers get through in between.
        if (update.more) await nextTurn();
      }
      this.#known = next;
    }
    this.#isSending = false;
  }
}
