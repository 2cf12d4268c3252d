import type { ChartActions, ChartActionType } from '../contract';

/** Calls back in the order of subscription, everybody once. */
export class Action<Data = unknown> {
  #callbacks: ((data: Data) => void)[] = [];

  subscribe(callback: (data: Data) => void): void {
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

export class ActionRegistry {
  readonly #actions: { [Type in ChartActionType]?: Action<ChartActions[Type]> } = {};

  subscribe<Type extends ChartActionType>(type: Type, callback: (data: ChartActions[Type]) => void): void {
    this.#of(type).subscribe(callback);
  }

  unsubscribe<Type extends ChartActionType>(type: Type, callback?: (data: ChartActions[Type]) => void): void {
    this.#of(type).unsubscribe(callback);
  }

  execute<Type extends ChartActionType>(type: Type, data: ChartActions[Type]): void {
    this.#of(type).execute(data);
  }

  has(type: ChartActionType): boolean {
    return !(this.#actions[type]?.isEmpty() ?? true);
  }

  clear(): void {
    for (const action of Object.values(this.#actions)) action.unsubscribe();
  }

  #of<Type extends ChartActionType>(type: Type): Action<ChartActions[Type]> {
    const actions: { [Each in Type]?: Action<ChartActions[Each]> } = this.#actions;
    actions[type] ??= new Action<ChartActions[Type]>();
    return actions[type] as Action<ChartActions[Type]>;
  }
}
