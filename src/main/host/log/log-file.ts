import { appendFileSync, readdirSync, rmSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { HOUR_MS } from '@/shared-core/clock';

export const logRetentionMs = 72 * HOUR_MS;

const shanghaiOffsetMs = 8 * HOUR_MS;

/** Shanghai wall-clock time in a form that file names allow. */
export function formatLogFileTimestamp(now = Date.now()): string {
  return new Date(now + shanghaiOffsetMs).toISOString().replace(/[:.]/g, '-').replace('Z', '+08');
}

export function appendFileSyncSafe(path: string, text: string): void {
  try {
    appendFileSync(path, text);
  } catch (error) {
    console.error('Failed to write main process log:', error);
  }
}

/** Removes the log files that were last written before the retention time. */
export function cleanupExpiredLogs(logDir: string, retentionMs: number, now = Date.now()): void {
  for (const name of logNames(logDir)) {
    const path = join(logDir, name);
    try {
      const file = statSync(path);
      if (file.isFile() && file.mtimeMs < now - retentionMs) rmSync(path);
    } catch {
      // Another program holds it: the next start tries again.
    }
  }
}

/** A folder that cannot be read has nothing to remove, and is no reason not to start. */
function logNames(logDir: string): string[] {
  try {
    return readdirSync(logDir).filter((name) => name.endsWith('.log'));
  } catch {
    return [];
  }
}
