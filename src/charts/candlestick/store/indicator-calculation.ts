/*
 * Collects indicators to calculate and starts them together in one microtask, then hands the
 * resulting promises to the task scheduler, which gets the calculated callback.
 */
import type { Bar } from '../bar';
import type { Indicator } from '../contract';
import { TaskScheduler } from './task-scheduler';

type CalculationNeeds = {
  getDataList: () => readonly Bar[];
  calculated: () => void;
};

/** Calculates indicators once each after the present piece of work, however many changes it brings. */
export class IndicatorCalculation {
  readonly #getDataList: () => readonly Bar[];
  readonly #tasks: TaskScheduler;
  readonly #pending = new Map<string, Indicator>();
  #flushScheduled = false;

  constructor({ getDataList, calculated }: CalculationNeeds) {
    this.#getDataList = getDataList;
    this.#tasks = new TaskScheduler(calculated);
  }

  add(indicators: readonly Indicator[]): void {
    // Keyed by id, so an indicator added three times in one go is calculated once.
    for (const indicator of indicators) this.#pending.set(indicator.id, indicator);
    if (this.#flushScheduled || this.#pending.size === 0) return;
    this.#flushScheduled = true;
    queueMicrotask(this.#flush);
  }

  remove(indicator: Indicator): void {
    this.#pending.delete(indicator.id);
  }

  clear(): void {
    // A flush that is already queued still runs, but finds nothing pending and returns.
    this.#pending.clear();
    this.#tasks.clear();
  }

  readonly #flush = (): void => {
    this.#flushScheduled = false;
    if (this.#pending.size === 0) return;
    // Read at the flush, not when the indicator was added, so the calculation sees the bars as
    // they are after all changes.
    const bars = this.#getDataList();
    const tasks = Object.fromEntries(
      [...this.#pending].map(([id, indicator]) => [id, Promise.resolve(indicator.calcImp(bars))]),
    );
    this.#pending.clear();
    this.#tasks.add(tasks);
  };
}
