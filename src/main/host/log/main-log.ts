import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import type { RendererLogEntry } from '@/bridge';
import { isRecord } from '@/shared-core/records';
import { getTarvikDataPaths } from '../storage/data-paths';
import { addMainBreadcrumb } from './breadcrumbs';
import { appendFileSyncSafe, formatLogFileTimestamp } from './log-file';
import { getErrorSummary, redactLogText } from './sanitize';
import { serializeError } from './serialize-error';

export type LogLevel = 'info' | 'warn' | 'error';

interface LogRecord {
  readonly at: string;
  readonly level: LogLevel;
  readonly text: string;
  readonly echoConsole: boolean;
}

let mainLogPath: string | undefined;

/**
 * Records that are not written yet, oldest first. They wait for the end of the turn: an order that goes out in it
 * waits for no disk and no console.
 */
let waiting: LogRecord[] = [];

/** The file of this run, with every record so far; the first call creates it. */
export function resolveMainLogPath(): string {
  const path = openMainLog();
  writeWaitingRecords();
  return path;
}

function openMainLog(): string {
  if (mainLogPath) return mainLogPath;
  const { logDir } = getTarvikDataPaths();
  mkdirSync(logDir, { recursive: true });
  mainLogPath = join(logDir, `quorvane-tarvik-main-${formatLogFileTimestamp()}.log`);
  appendFileSyncSafe(mainLogPath, `Quorvane Tarvik main log started at ${new Date().toISOString()}\n`);
  return mainLogPath;
}

function writeWaitingRecords(): void {
  const records = waiting;
  waiting = [];
  if (records.length === 0) return;
  try {
    const lines = records.map(({ at, level, text }) => `${at} [${level.toUpperCase()}] ${text}\n`);
    appendFileSyncSafe(openMainLog(), lines.join(''));
  } catch {
    // Before the data folder is known there is no file to write to.
  }
  for (const { level, text, echoConsole } of records) if (echoConsole) console[level](text);
}

process.on('exit', writeWaitingRecords);

// The terminal from which the app was started may be gone. To fail for that would write an error, which fails again.
for (const output of [process.stdout, process.stderr]) output.on('error', () => {});

/** Never fails: a record that cannot be written is lost. */
export function writeMainLog(
  level: LogLevel,
  message: string,
  detail?: unknown,
  { echoConsole = true }: { readonly echoConsole?: boolean } = {},
): void {
  addMainBreadcrumb({
    type: 'log',
    name: message,
    ...(level === 'error' && { status: 'failed' }),
    source_process: 'main',
    safe_context: { level, ...(detail !== undefined && { error: getErrorSummary(detail) }) },
  });
  try {
    const text = redactLogText(detail === undefined ? message : `${message}\n${serializeError(detail)}`);
    waiting.push({ at: new Date().toISOString(), level, text, echoConsole });
  } catch {
    return;
  }
  // Nobody knows whether the turn of a failure comes to its end.
  if (level === 'error') writeWaitingRecords();
  else if (waiting.length === 1) setImmediate(writeWaitingRecords);
}

/** What a window sent may be anything. */
function normalizeRendererLogPayload(payload: unknown): RendererLogEntry & { readonly level: LogLevel } {
  const { level, scope, message, detail } = isRecord(payload) ? payload : {};
  const textOr = (value: unknown, fallback: string) =>
    typeof value === 'string' && value.trim() !== '' ? value : fallback;
  return {
    level: level === 'warn' || level === 'error' ? level : 'info',
    scope: textOr(scope, 'app'),
    message: textOr(message, 'renderer log'),
    detail,
  };
}

export function writeRendererLog(payload: unknown): void {
  const { level, scope, message, detail } = normalizeRendererLogPayload(payload);
  writeMainLog(level, `[renderer:${scope}] ${message}`, detail);
}
