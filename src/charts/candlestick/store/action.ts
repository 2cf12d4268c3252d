/*
 * Keeps a list of listeners per chart event type and calls them synchronously when that event is
 * executed. The lists live in the closure of createActions and are made on first use, so
 * subscribing, unsubscribing and executing need no registration beforehand.
 */
import type { ChartActions, ChartActionType } from '../contract';

/** Calls back in the order of subscription, everybody once. */
export class Action<Data = unknown> {
  #callbacks: ((data: Data) => void)[] = [];

  subscribe(callback: (data: Data) => void): void {
    // The array is replaced, not changed in place, so a running execute goes on over the list it
    // began with. A callback that unsubscribes itself in the middle of a round makes no other
    // callback skip its turn.
    if (!this.#callbacks.includes(callback)) this.#callbacks = [...this.#callbacks, callback];
  }

  /** Everybody without a callback. */
  unsubscribe(callback?: (data: Data) => void): void {
    this.#callbacks = callback ? this.#callbacks.filter((one) => one !== callback) : [];
  }

  execute(data: Data): void {
    for (const callback of this.#callbacks) callback(data);
  }

  isEmpty(): boolean {
    return this.#callbacks.length === 0;
  }
}

/** What a chart reports, and who hears it. */
export function createActions() {
  const actions: { [Type in ChartActionType]?: Action<ChartActions[Type]> } = {};

  function actionOf<Type extends ChartActionType>(type: Type): Action<ChartActions[Type]> {
    const known: { [Each in Type]?: Action<ChartActions[Each]> } = actions;
    known[type] ??= new Action<ChartActions[Type]>();
    return known[type] as Action<ChartActions[Type]>;
  }

  return {
    subscribeAction<Type extends ChartActionType>(
      type: Type,
      callback: (data: ChartActions[Type]) => void,
    ): void {
      actionOf(type).subscribe(callback);
    },

    unsubscribeAction<Type extends ChartActionType>(
      type: Type,
      callback?: (data: ChartActions[Type]) => void,
    ): void {
      actionOf(type).unsubscribe(callback);
    },

    executeAction<Type extends ChartActionType>(type: Type, data: ChartActions[Type]): void {
      actionOf(type).execute(data);
    },

    // Reads the map directly, because actionOf would create an entry just for asking.
    hasAction: (type: ChartActionType): boolean => !(actions[type]?.isEmpty() ?? true),

    clearActions(): void {
      // The emptied Action objects stay in the map and take new subscribers.
      for (const action of Object.values(actions)) action.unsubscribe();
    },
  };
}
