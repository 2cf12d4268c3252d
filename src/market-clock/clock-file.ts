import { readFileSync, watch, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/** How far the clock of a run is moved, and the process that the run belongs to. */
export interface RunClock {
  readonly shiftMs: number;
  readonly pid: number;
}

/** Beside the records of the simulated market, where others find it too. */
export const clockFileIn = (dataFolder: string) => join(dataFolder, 'clock.json');

/** Undefined: there is none, or it is being written. */
export function readClock(file: string): RunClock | undefined {
  try {
    const { shiftMs, pid } = JSON.parse(readFileSync(file, 'utf8'));
    return Number.isFinite(shiftMs) && Number.isInteger(pid) ? { shiftMs, pid } : undefined;
  } catch {
    return undefined;
  }
}

/** In place: every program of the run watches this very file. */
export function writeClock(file: string, { shiftMs, pid }: RunClock): void {
  writeFileSync(file, JSON.stringify({ shiftMs, pid }));
}

/** Tells of every move from now on; keeps no process alive. */
export function watchClock(file: string, onMove: (shiftMs: number) => void): void {
  let last = readClock(file)?.shiftMs;
  watch(file, { persistent: false }, () => {
    const shiftMs = readClock(file)?.shiftMs;
    if (shiftMs === undefined || shiftMs === last) return;
    last = shiftMs;
    onMove(shiftMs);
  });
}
