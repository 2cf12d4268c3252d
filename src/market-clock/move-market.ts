import { addDays, formatTime, parseDateTime } from '@/shared-core/clock';
import { clockFileIn, readClock, writeClock } from './clock-file';

/** "2026-12-30T21:05", or "21:05" for the next time that it is that late; undefined for any other text. */
function readMoveTime(text: string, now: number): number | undefined {
  const isTimeOfDay = /^\d{2}:\d{2}(:\d{2})?$/.test(text);
  if (!isTimeOfDay && !/^\d{4}-/.test(text)) return undefined;
  const time = parseDateTime(isTimeOfDay ? `${formatTime(now, 'YYYY-MM-DD')} ${text}` : text);
  if (!Number.isFinite(time)) return undefined;
  return isTimeOfDay && time <= now ? addDays(time, 1) : time;
}

export function isAlive(pid: number): boolean {
  try {
    return process.kill(pid, 0);
  } catch {
    return false;
  }
}

/**
 * Moves the running market on: service, front, main process and windows at once. Yields its new time. It goes forward
 * only, as what has happened is known to every one of them. A market that is held keeps the prices of that moment until
 * its next move.
 */
export function moveMarket(dataFolder: string, text: string, isHeld = false): number {
  const file = clockFileIn(dataFolder);
  const clock = readClock(file);
  if (!clock || !isAlive(clock.pid)) throw new Error('No market is running.');
  const real = Date.now();
  const now = real + clock.shiftMs;
  const time = readMoveTime(text, now);
  if (time === undefined) throw new Error(`"${text}" is no time like 21:05 or 2026-12-31T14:30.`);
  if (time < now) {
    const stands = formatTime(now, 'YYYY-MM-DD HH:mm');
    throw new Error(
      `It is ${stands} there, and time does not run backwards: start the market anew for that.`,
    );
  }
  writeClock(file, { shiftMs: time - real, pid: clock.pid, ...(isHeld && { heldAt: time }) });
  return time;
}
