type Tasks = Record<string, Promise<unknown>>;

/**
 * Waits for one batch of running tasks at a time and tells when it is done, or when one of it failed. What comes
 * meanwhile is waited for together afterwards.
 */
export class TaskScheduler {
  readonly #done: () => void;
  #holding: Tasks | null = null;
  #running = false;

  constructor(done: () => void) {
    this.#done = done;
  }

  add(tasks: Tasks): void {
    if (this.#running) this.#holding = { ...this.#holding, ...tasks };
    else this.#wait(tasks);
  }

  clear(): void {
    this.#holding = null;
  }

  #wait(tasks: Tasks): void {
    this.#running = true;
    const settled = () => {
      this.#running = false;
      const held = this.#holding;
      this.#holding = null;
      this.#done();
      if (held) this.add(held);
    };
    Promise.all(Object.values(tasks)).then(settled, settled);
  }
}
