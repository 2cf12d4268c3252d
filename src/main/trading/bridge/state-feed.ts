import { setImmediate as nextTurn } from 'node:timers/promises';
import { describeStateChange, type StateUpdate, type TradingState } from '@/ctp-trading';

/** Brings one window's copy of the trading state up to date, big changes piece by piece. */
export class StateFeed {
  private readonly send: (update: StateUpdate) => void;
  private known: TradingState | undefined;
  private wanted: TradingState;
  private isSending = false;
  private hasEnded = false;

  constructor(first: TradingState, send: (update: StateUpdate) => void) {
    this.wanted = first;
    this.send = send;
  }

  /** Completes when the window has everything up to that moment. */
  start(): Promise<void> {
    return this.catchUp();
  }

  publish(state: TradingState): void {
    this.wanted = state;
    if (!this.isSending) void this.catchUp();
  }

  end(): void {
    this.hasEnded = true;
  }

  private async catchUp(): Promise<void> {
    this.isSending = true;
    while (this.known !== this.wanted) {
      const next = this.wanted;
      for (const update of describeStateChange(this.known, next)) {
        if (this.hasEnded) return;
        this.send(update);
        // Orders and their answers get through in between.
        if (update.more) await nextTurn();
      }
      this.known = next;
    }
    this.isSending = false;
  }
}
