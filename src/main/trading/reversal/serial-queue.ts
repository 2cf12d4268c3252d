/** Runs operations strictly one after another; each caller gets the outcome of its own. */
export class SerialQueue {
  #tail: Promise<unknown> = Promise.resolve();

  run<T>(operation: () => Promise<T>): Promise<T> {
    const outcome = this.#tail.then(operation);
    this.#tail = outcome.catch(() => {});
    return outcome;
  }
}
