import { appendFileSync, mkdirSync } from 'node:fs';
import { dirname } from 'node:path';
import { redactLogText } from '../log/sanitize';

export type UpdaterLog = (level: 'info' | 'warn' | 'error' | 'debug', entry: unknown) => void;

export function createUpdaterLog(path: string): UpdaterLog {
  return (level, entry) => {
    const text =
      entry instanceof Error ? `${entry.name}: ${entry.message}\n${entry.stack ?? ''}` : String(entry ?? '');
    const line = `${new Date().toISOString()} [${level.toUpperCase()}] ${redactLogText(text)}\n`;
    try {
      mkdirSync(dirname(path), { recursive: true });
      appendFileSync(path, line);
    } catch {
      // An update must not fail for want of its log.
    }
  };
}
