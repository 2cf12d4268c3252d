import { DEFAULT_TRADING_STATE, type TradingState, type TradingStatePatch } from '../state/trading-state';
import type { FieldChange, StateUpdate } from './state-update';

type Values = Record<string, unknown>;

/** Puts the trading state together from the updates that the main process sends. */
export class StateReader {
  #known = DEFAULT_TRADING_STATE;
  #pending: Values = {};
  /** Updates for the document that this window showed before may still come in. */
  #phase: 'idle' | 'starting' | 'following' = 'idle';

  /** The state after the last complete change. */
  get state(): TradingState {
    return this.#known;
  }

  /** Yields the fields of a change, with their whole new values, once it is complete. */
  read({ restart, more, changes }: StateUpdate): TradingStatePatch | undefined {
    if (restart) {
      this.#known = DEFAULT_TRADING_STATE;
      this.#pending = {};
      this.#phase = 'starting';
    }
    if (this.#phase === 'idle') return undefined;
    for (const [field, change] of changes) {
      this.#pending[field] = applyChange(this.#known[field], this.#pending[field], change);
    }
    if (more) return undefined;
    const patch = this.#phase === 'starting' ? { ...this.#known, ...this.#pending } : this.#pending;
    this.#phase = 'following';
    this.#pending = {};
    this.#known = { ...this.#known, ...patch };
    return patch;
  }
}

function applyChange(before: unknown, begun: unknown, change: FieldChange): unknown {
  if ('value' in change) return change.value;
  if ('keep' in change) return append(begun, (before as unknown[]).slice(...change.keep));
  if ('add' in change) return append(begun, change.add);
  const entries = (begun ?? before) as Values;
  if ('set' in change) return { ...entries, ...change.set };
  const gone = new Set(change.drop);
  return Object.fromEntries(Object.entries(entries).filter(([key]) => !gone.has(key)));
}

function append(list: unknown, records: readonly unknown[]): unknown[] {
  return list === undefined ? [...records] : (list as unknown[]).concat(records);
}
