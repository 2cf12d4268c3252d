/** Whoever listens to one kind of news. One that fails is reported once, and stops neither the teller nor the others. */
export class Listeners<T> {
  readonly #listeners = new Set<(news: T) => void>();
  readonly #failed = new WeakSet<(news: T) => void>();

  get size(): number {
    return this.#listeners.size;
  }

  /** Tells it the present state at once, if one is given. Returns the end. */
  add(listener: (news: T) => void, present?: T): () => void {
    // One of its own: who listens twice ends only one.
    const entry = (news: T) => listener(news);
    this.#listeners.add(entry);
    if (present !== undefined) this.#tell(entry, present);
    return () => {
      this.#listeners.delete(entry);
    };
  }

  notify(news: T): void {
    for (const listener of [...this.#listeners]) this.#tell(listener, news);
  }

  clear(): void {
    this.#listeners.clear();
  }

  #tell(listener: (news: T) => void, news: T): void {
    try {
      listener(news);
    } catch (error) {
      if (!this.#failed.has(listener)) reportError(error);
      this.#failed.add(listener);
    }
  }
}
