import type { RiskRequest } from '@/bridge';
import { Listeners } from '@/shared-core/listeners';

export interface RiskPrompt {
  readonly requestId: string;
  readonly request: RiskRequest;
}

/** Questions about orders, answered one by one in the order in which they came. */
export class RiskQueue {
  #prompts: readonly RiskPrompt[] = [];
  readonly #reply: (requestId: string, confirmed: boolean) => void;
  readonly #listeners = new Listeners<void>();

  constructor(reply: (requestId: string, confirmed: boolean) => void) {
    this.#reply = reply;
  }

  readonly getCurrent = (): RiskPrompt | undefined => this.#prompts[0];

  readonly subscribe = (listener: () => void): (() => void) => this.#listeners.add(listener);

  add(prompt: RiskPrompt): void {
    this.#change([...this.#prompts, prompt]);
  }

  /** Counts once, and only for the question that is being asked. */
  answer(requestId: string, confirmed: boolean): void {
    if (this.getCurrent()?.requestId !== requestId) return;
    this.#change(this.#prompts.slice(1));
    this.#reply(requestId, confirmed);
  }

  /** The main process waits for no answer any more. */
  withdraw(requestId: string): void {
    this.#change(this.#prompts.filter((prompt) => prompt.requestId !== requestId));
  }

  /** Their session has ended: nobody else is to see them, and a yes would send nothing. */
  declineAll(): void {
    const prompts = this.#prompts;
    if (prompts.length === 0) return;
    this.#change([]);
    for (const { requestId } of prompts) this.#reply(requestId, false);
  }

  #change(prompts: readonly RiskPrompt[]): void {
    this.#prompts = prompts;
    this.#listeners.notify();
  }
}
