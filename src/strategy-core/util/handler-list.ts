export type Handler<T> = (argument: T) => void;

export class HandlerList<T> {
  #handlers: readonly Handler<T>[] = [];

  /** A handler added twice is called twice. */
  addListener(handler: Handler<T>): void {
    this.#handlers = [...this.#handlers, handler];
  }

  removeListener(handler: Handler<T>): void {
    const index = this.#handlers.indexOf(handler);
    if (index >= 0) this.#handlers = this.#handlers.toSpliced(index, 1);
  }

  /** Calls the handlers that are listed as it begins, whatever they add or remove. */
  invoke(argument: T): void {
    for (const handler of this.#handlers) handler(argument);
  }

  clear(): void {
    this.#handlers = [];
  }
}
