// One process at a time does what several would spoil for each other.
import { readFileSync, rmSync, writeFileSync } from 'node:fs';

export const sleep = (ms) => Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, ms);

/** Waits for the lock file and yields the way to give it back. That of a process that has ended counts for nothing. */
export function takeTurn(lock) {
  for (;;) {
    try {
      writeFileSync(lock, String(process.pid), { flag: 'wx' });
      return () => rmSync(lock, { force: true });
    } catch (error) {
      if (error.code !== 'EEXIST') throw error;
    }
    if (isLeftOver(lock)) rmSync(lock, { force: true });
    else sleep(100);
  }
}

function isLeftOver(lock) {
  try {
    const owner = Number(readFileSync(lock, 'utf8'));
    // Nothing is written yet at first.
    if (owner > 0) process.kill(owner, 0);
    return false;
  } catch (error) {
    return error.code === 'ESRCH';
  }
}
