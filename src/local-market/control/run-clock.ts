import { mkdirSync } from 'node:fs';
import { localDataFolder } from '@/local-market/data-folder';
import { clockFileIn, readClock, writeClock } from '@/market-clock/clock-file';
import { isAlive } from '@/market-clock/move-market';
import { CLOCK_VARIABLE, type Environment } from '@/market-clock/setting';
import { chooseMarketTime } from './market-time';

/** Sets the clock of the run that this process starts. What is yielded belongs into the environment of its programs. */
export function startClock(env: Environment): { env: Record<string, string>; notice: string | undefined } {
  const folder = localDataFolder(env);
  const file = clockFileIn(folder);
  const running = readClock(file);
  if (running && isAlive(running.pid)) {
    return {
      env: { [CLOCK_VARIABLE]: file },
      notice: 'A market is running already: its clock stays as it is.',
    };
  }
  const { shiftMs, notice } = chooseMarketTime(env);
  mkdirSync(folder, { recursive: true, mode: 0o700 });
  writeClock(file, { shiftMs, pid: process.pid });
  return { env: { [CLOCK_VARIABLE]: file }, notice };
}
