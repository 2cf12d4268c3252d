import { Listeners } from '@/shared-core/listeners';
import type { Bar } from '../contract';

export type FinancialHistoryOptions = {
  /** Bars before that time, in order; none when there are no older ones. */
  load(request: { before: number; signal: AbortSignal }): Promise<readonly Bar[]>;
  /** So many bars before the first one a page is due. */
  thresholdBars?: number;
};

export type FinancialHistoryLoadState =
  | { status: 'idle'; requestId: number }
  | { status: 'loading' | 'exhausted'; requestId: number; before: number }
  | { status: 'error'; requestId: number; before: number; message: string };

function messageOf(error: unknown): string {
  return error instanceof Error && error.message.trim() !== '' ? error.message : String(error);
}

/** Fetches older bars page by page: one request at a time, and no answer to a question that nobody asks any more. */
export class FinancialHistoryLoadController {
  readonly #load: FinancialHistoryOptions['load'];
  readonly #prepend: (bars: readonly Bar[]) => void;
  readonly #thresholdBars: number;
  readonly #listeners = new Listeners<FinancialHistoryLoadState>();
  #state: FinancialHistoryLoadState = { status: 'idle', requestId: 0 };
  #request: { controller: AbortController; done: Promise<FinancialHistoryLoadState> } | undefined;
  #isDestroyed = false;

  constructor(
    { load, thresholdBars = 20 }: FinancialHistoryOptions,
    prepend: (bars: readonly Bar[]) => void,
  ) {
    if (!(Number.isSafeInteger(thresholdBars) && thresholdBars >= 0))
      throw new RangeError('Financial history thresholdBars must be a non-negative safe integer');
    this.#load = load;
    this.#prepend = prepend;
    this.#thresholdBars = thresholdBars;
  }

  get state(): FinancialHistoryLoadState {
    return this.#state;
  }
  subscribe(listener: (state: FinancialHistoryLoadState) => void): () => void {
    return this.#isDestroyed ? () => {} : this.#listeners.add(listener, this.#state);
  }

  /** `visibleFrom` is the first slot in view. */
  maybeLoad(before: number | undefined, visibleFrom: number): void {
    if (before !== undefined && visibleFrom <= this.#thresholdBars) void this.load(before);
  }

  load(before: number | undefined): Promise<FinancialHistoryLoadState> {
    if (this.#isDestroyed || before === undefined || this.#state.status === 'exhausted')
      return Promise.resolve(this.#state);
    if (this.#request) return this.#request.done;
    const requestId = this.#state.requestId + 1;
    const controller = new AbortController();
    // The loader begins only when this request is the one that runs.
    const done = Promise.resolve().then(() => this.#run(before, requestId, controller));
    this.#request = { controller, done };
    this.#setState({ status: 'loading', requestId, before });
    return done;
  }

  /** Other data: what is under way belongs to the old ones. */
  reset(): void {
    this.#request?.controller.abort();
    this.#request = undefined;
    this.#setState({ status: 'idle', requestId: this.#state.requestId });
  }
  destroy(): void {
    this.#isDestroyed = true;
    this.#request?.controller.abort();
    this.#request = undefined;
    this.#listeners.clear();
  }

  async #run(
    before: number,
    requestId: number,
    controller: AbortController,
  ): Promise<FinancialHistoryLoadState> {
    const isCurrent = () => this.#request?.controller === controller;
    if (!isCurrent()) return this.#state;
    let next: FinancialHistoryLoadState = { status: 'idle', requestId };
    try {
      const bars = await this.#load({ before, signal: controller.signal });
      if (isCurrent() && bars.length > 0) this.#prepend(bars);
      else if (bars.length === 0) next = { status: 'exhausted', requestId, before };
    } catch (error) {
      next = { status: 'error', requestId, before, message: messageOf(error) };
    }
    if (isCurrent()) {
      this.#request = undefined;
      this.#setState(next);
    }
    return this.#state;
  }

  #setState(state: FinancialHistoryLoadState): void {
    const isSame = state.status === this.#state.status && state.requestId === this.#state.requestId;
    if (this.#isDestroyed || isSame) return;
    this.#state = state;
    this.#listeners.notify(state);
  }
}
