import { mkdirSync } from 'node:fs';
import { localDataFolder } from '@/local-market/data-folder';
import { clockFileIn, readClock, writeClock } from '@/market-clock/clock-file';
import { isAlive } from '@/market-clock/move-market';
import { CLOCK_VARIABLE, type Environment } from '@/market-clock/setting';
import { chooseMarketTime, MARKET_TIME_VARIABLE } from './market-time';

/** Sets the clock of the run that this process starts. What is yielded belongs into the environment of its programs. */
export function startClock(env: Environment): { env: Record<string, string>; notice?: string | undefined } {
  const folder = localDataFolder(env);
  const file = clockFileIn(folder);
  const clock = { [CLOCK_VARIABLE]: file };
  const running = readClock(file);
  if (running && running.pid !== process.pid && isAlive(running.pid)) {
    const isAsked = env[MARKET_TIME_VARIABLE] !== undefined;
    return {
      env: clock,
      ...(isAsked && { notice: 'A market is running already: its clock stays as it is.' }),
    };
  }
  const { shiftMs, notice } = chooseMarketTime(env);
  mkdirSync(folder, { recursive: true, mode: 0o700 });
  writeClock(file, { shiftMs, pid: process.pid });
  return { env: clock, notice };
}

/** The run that had the clock has ended: it goes on with this one. */
export function takeClock(env: Environment): void {
  const file = clockFileIn(localDataFolder(env));
  const clock = readClock(file);
  if (clock) writeClock(file, { ...clock, pid: process.pid });
}
