import { readFileSync, watch, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/** How far the clock of a run is moved, and the process that the run belongs to. */
export interface RunClock {
  readonly shiftMs: number;
  readonly pid: number;
  /** The moment at which all prices stand still while the clocks go on. */
  readonly heldAt?: number | undefined;
}

/** Beside the records of the simulated market, where others find it too. */
export const clockFileIn = (dataFolder: string) => join(dataFolder, 'clock.json');

/** Undefined: there is none, or it is being written. */
export function readClock(file: string): RunClock | undefined {
  try {
    const { shiftMs, pid, heldAt } = JSON.parse(readFileSync(file, 'utf8'));
    return Number.isFinite(shiftMs) && Number.isInteger(pid) ? { shiftMs, pid, heldAt } : undefined;
  } catch {
    return undefined;
  }
}

/** In place: every program of the run watches this very file. */
export function writeClock(file: string, { shiftMs, pid, heldAt }: RunClock): void {
  writeFileSync(file, JSON.stringify({ shiftMs, pid, heldAt }));
}

/** Tells of every move from now on; keeps no process alive. */
export function watchClock(file: string, onMove: (clock: RunClock) => void): void {
  let last = readClock(file);
  watch(file, { persistent: false }, () => {
    const clock = readClock(file);
    if (!clock || (clock.shiftMs === last?.shiftMs && clock.heldAt === last.heldAt)) return;
    last = clock;
    onMove(clock);
  });
}
