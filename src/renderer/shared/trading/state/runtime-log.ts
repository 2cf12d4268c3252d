import { useSyncExternalStore } from 'react';
import { Listeners } from '@/shared-core/listeners';

export type RuntimeLogTone = 'info' | 'success' | 'warning' | 'error';

export interface RuntimeLogEntry {
  readonly id: number;
  readonly occurredAt: Date;
  readonly event: string;
  readonly detail: string;
  readonly tone: RuntimeLogTone;
}

const CAPACITY = 1000;

/** The latest first. */
let entries: readonly RuntimeLogEntry[] = [];
let lastId = 0;
const listeners = new Listeners<void>();

/** Notes for the user what happened to the trading session and to the orders of this window. */
export function appendRuntimeLog(event: string, detail = '', tone: RuntimeLogTone = 'info'): void {
  lastId += 1;
  const entry = { id: lastId, occurredAt: new Date(), event, detail, tone };
  entries = [entry, ...entries.slice(0, CAPACITY - 1)];
  listeners.notify();
}

export function clearRuntimeLogs(): void {
  entries = [];
  listeners.notify();
}

export const readRuntimeLogs = () => entries;

const subscribe = (listener: () => void): (() => void) => listeners.add(listener);

export function useRuntimeLogs(): readonly RuntimeLogEntry[] {
  return useSyncExternalStore(subscribe, readRuntimeLogs);
}
