import { existsSync, readFileSync, watch, writeFileSync } from 'node:fs';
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

/** Longer than any clock. */
const CLOCK_LENGTH = 100;

/**
 * In place: every program of the run watches this very file. Always as long as before, and never emptied first: a
 * program that starts at this moment would find no clock, and live in another time.
 */
export function writeClock(file: string, { shiftMs, pid, heldAt }: RunClock): void {
  const text = JSON.stringify({ shiftMs, pid, heldAt }).padEnd(CLOCK_LENGTH);
  writeFileSync(file, text, { flag: existsSync(file) ? 'r+' : 'w' });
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
