import type { TradingLogger } from '@/ctp-trading/trading-logger';

type EventMap = object;

/** Events without a payload are those whose type is `undefined` in the map. */
type EventArguments<Payload> = [Payload] extends [undefined] ? [] : [payload: Payload];

type Listener<Payload> = (...payload: EventArguments<Payload>) => void;

// biome-ignore lint/suspicious/noExplicitAny: listeners of all events stand in one table
type AnyListener = (...payload: any[]) => void;

/** Calls the listeners of an event at once and in the order in which they were added. */
export class EventEmitter<Events extends EventMap> {
  readonly #listeners = new Map<keyof Events, Set<AnyListener>>();
  readonly #oneShot = new Set<AnyListener>();
  readonly #logger: Pick<TradingLogger, 'error'>;

  constructor(logger: Pick<TradingLogger, 'error'> = console) {
    this.#logger = logger;
  }

  on<Type extends keyof Events>(type: Type, listener: Listener<Events[Type]>): () => void {
    const known = this.#listeners.get(type);
    if (known) known.add(listener);
    else this.#listeners.set(type, new Set([listener]));
    return () => this.off(type, listener);
  }

  off<Type extends keyof Events>(type: Type, listener: Listener<Events[Type]>): void {
    const known = this.#listeners.get(type);
    known?.delete(listener);
    if (known?.size === 0) this.#listeners.delete(type);
    this.#oneShot.delete(listener);
  }

  once<Type extends keyof Events>(type: Type, listener: Listener<Events[Type]>): () => void {
    this.#oneShot.add(listener);
    return this.on(type, listener);
  }

  emit<Type extends keyof Events>(type: Type, ...payload: EventArguments<Events[Type]>): void {
    for (const listener of [...(this.#listeners.get(type) ?? [])]) {
      try {
        listener(...payload);
      } catch (error) {
        this.#logger.error(`[EventEmitter] Error in listener for event "${String(type)}":`, error);
      }
      if (this.#oneShot.has(listener)) this.off(type, listener);
    }
  }

  removeAllListeners(type?: keyof Events): void {
    for (const known of type === undefined ? [...this.#listeners.keys()] : [type]) {
      for (const listener of this.#listeners.get(known) ?? []) this.#oneShot.delete(listener);
      this.#listeners.delete(known);
    }
  }
}
