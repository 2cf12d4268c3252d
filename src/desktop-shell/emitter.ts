import type { Undo } from './types';

/** Listeners by event name. A listener that fails is reported and does not keep the others from running. */
export class Emitter<Events extends { [K in keyof Events]: unknown[] }> {
  readonly #listeners = new Map<keyof Events, Set<{ run(...args: unknown[]): void }>>();
  readonly #onError: (error: unknown) => void;

  constructor(onError: (error: unknown) => void) {
    this.#onError = onError;
  }

  on<K extends keyof Events>(event: K, listener: (...args: Events[K]) => void): Undo {
    const entry = { run: listener as (...args: unknown[]) => void };
    const entries = this.#listeners.get(event) ?? new Set();
    this.#listeners.set(event, entries.add(entry));
    return () => entries.delete(entry);
  }

  once<K extends keyof Events>(event: K, listener: (...args: Events[K]) => void): Undo {
    const undo = this.on(event, (...args) => {
      undo();
      listener(...args);
    });
    return undo;
  }

  emit<K extends keyof Events>(event: K, ...args: Events[K]): void {
    for (const entry of [...(this.#listeners.get(event) ?? [])]) {
      try {
        entry.run(...args);
      } catch (error) {
        this.#onError(error);
      }
    }
  }

  /** Emits a request and tells whether a listener held it back. */
  ask<K extends keyof Events, Extra extends object>(
    event: K,
    extra: Extra & (Events[K] extends [request: infer Request] ? Omit<Request, 'hold'> : never),
  ): 'held' | 'free' {
    let held = false;
    const request = {
      ...extra,
      hold() {
        held = true;
      },
    };
    this.emit(event, ...([request] as unknown as Events[K]));
    return held ? 'held' : 'free';
  }
}
