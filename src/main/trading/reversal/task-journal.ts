import {
  isTerminalReversePositionStatus,
  type ReversePositionStatus,
  type ReversePositionTask,
} from '@/ctp-trading/requests/reverse-position-task';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import type { TradingLogger } from '@/ctp-trading/trading-logger';

/** Keeps the tasks across restarts. Saving writes the whole list and throws when it fails. */
export interface ReversePositionStorage {
  readReversePositionTasks(): readonly ReversePositionTask[];
  saveReversePositionTasks(tasks: readonly ReversePositionTask[]): void;
}

/** The tasks as the windows see them in the trading state, written down with every change. */
export class TaskJournal {
  readonly #store: TradingStore;
  readonly #storage: ReversePositionStorage;
  readonly #logger: TradingLogger;
  /** Outlives the state, which a lost session empties. */
  #written: readonly ReversePositionTask[];

  constructor(store: TradingStore, storage: ReversePositionStorage, logger: TradingLogger) {
    this.#store = store;
    this.#storage = storage;
    this.#logger = logger;
    this.#written = storage.readReversePositionTasks();
  }

  get tasks(): readonly ReversePositionTask[] {
    return this.#store.getState().reversePositionTasks;
  }

  /** The task as it stands now, if it still has the status that the caller counts on. */
  find(taskId: string, status?: ReversePositionStatus): ReversePositionTask | undefined {
    const task = this.tasks.find((candidate) => candidate.taskId === taskId);
    return status === undefined || task?.status === status ? task : undefined;
  }

  /** Throws when the task cannot be written down: then nothing may be sent for it. */
  add(task: ReversePositionTask): void {
    this.#replace([...this.tasks, task]);
  }

  /**
   * Yields the changed task, or nothing when it has ended before. Its orders are out by now, so a journal
   * that cannot be written stops nothing.
   */
  change(taskId: string, changes: Partial<ReversePositionTask>): ReversePositionTask | undefined {
    const index = this.tasks.findIndex((task) => task.taskId === taskId);
    const previous = this.tasks[index];
    if (!previous || isTerminalReversePositionStatus(previous.status)) return undefined;
    const task = { ...previous, ...changes, updatedAt: Date.now() };
    this.#replaceAnyway(this.tasks.with(index, task));
    return task;
  }

  /** The user knows how it ended. */
  markTold(taskId: string): void {
    this.#replaceAnyway(
      this.tasks.map((task) => (task.taskId === taskId ? { ...task, isUntold: false } : task)),
    );
  }

  /**
   * Shows all written tasks again, those that were running as interrupted. Yields these. `isUntold`: nobody is there to
   * hear of it.
   */
  restoreInterrupted(statusMessage: string, isUntold = false): readonly ReversePositionTask[] {
    if (this.#written.length === 0) return [];
    const running = this.#written.filter((task) => !isTerminalReversePositionStatus(task.status));
    const changes = { status: 'interrupted', statusMessage, isUntold, updatedAt: Date.now() } as const;
    this.#replaceAnyway(
      this.#written.map((task) => (running.includes(task) ? { ...task, ...changes } : task)),
    );
    return running;
  }

  #replaceAnyway(tasks: readonly ReversePositionTask[]): void {
    try {
      this.#replace(tasks);
    } catch (error) {
      this.#logger.error('反手任务保存失败', error);
    }
  }

  #replace(tasks: readonly ReversePositionTask[]): void {
    this.#written = tasks;
    this.#store.replaceReversePositionTasks(tasks);
    this.#storage.saveReversePositionTasks(tasks);
  }
}
