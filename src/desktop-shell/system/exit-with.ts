import { closeSync } from 'node:fs';

/**
 * Ends this program with a status that reaches whoever has started it. Node.js 20 puts its terminal in order at the
 * end, and crashes where that has gone; what is closed it leaves alone.
 */
export function exitWith(status: number): never {
  process.once('exit', () => {
    for (const descriptor of [0, 1, 2]) {
      try {
        closeSync(descriptor);
      } catch {
        // It was closed before.
      }
    }
  });
  process.exit(status);
}
