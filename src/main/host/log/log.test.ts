import {
  existsSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  utimesSync,
  writeFileSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest';
import { HOUR_MS } from '@/shared-core/clock';
import { dataPathsOf, setTarvikDataPaths } from '../storage/data-paths';
import { addMainBreadcrumb, getMainBreadcrumbTail } from './breadcrumbs';
import { cleanupExpiredLogs, formatLogFileTimestamp } from './log-file';
import { resolveMainLogPath, writeMainLog, writeRendererLog } from './main-log';
import { sanitizeMainPostHogValue } from './sanitize';
import { serializeError } from './serialize-error';
import { installMainCrashRecoveryMarker, writeCurrentObservabilitySession } from './session-marker';

let folder: string;

beforeAll(() => {
  folder = mkdtempSync(join(tmpdir(), 'tarvik-log-'));
  setTarvikDataPaths(dataPathsOf(folder));
  for (const level of ['info', 'warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
});
afterAll(() => rmSync(folder, { recursive: true }));

const logText = () => readFileSync(resolveMainLogPath(), 'utf8');

describe('main log', () => {
  it('writes one record after the other into one file', () => {
    writeMainLog(
      'warn',
      'disk is slow',
      Object.assign(new Error('late', { cause: 'io' }), { code: 'ELATE' }),
    );
    writeRendererLog('not a record');
    writeRendererLog({ level: 'debug', scope: ' ', message: 'hello', detail: { page: 3 } });
    const text = logText();
    expect(readdirSync(join(folder, 'logs'))).toHaveLength(1);
    expect(text).toMatch(
      /^Quorvane Tarvik main log started at .*Z\n.*Z \[WARN\] disk is slow\nError: late\n/,
    );
    expect(text).toMatch(/\ncode: ELATE\ncause: io\n/);
    expect(text).toContain(' [INFO] [renderer:app] renderer log\n');
    expect(text).toContain(' [INFO] [renderer:app] hello\n{\n  "page": 3\n}\n');
  });

  it('keeps nobody waiting for the disk, and loses nothing before a failure', async () => {
    const path = resolveMainLogPath();
    const written = () => readFileSync(path, 'utf8').match(/(?<=\] )turn \d/g) ?? [];
    writeMainLog('info', 'turn 1');
    writeMainLog('warn', 'turn 2');
    expect(written()).toEqual([]);
    writeMainLog('error', 'turn 3');
    expect(written()).toEqual(['turn 1', 'turn 2', 'turn 3']);
    writeMainLog('info', 'turn 4');
    await new Promise((resolve) => setImmediate(resolve));
    expect(written()).toEqual(['turn 1', 'turn 2', 'turn 3', 'turn 4']);
  });

  it('goes on when the terminal that it is printed to has gone', () => {
    for (const output of [process.stdout, process.stderr]) {
      expect(() => output.emit('error', new Error('EIO: i/o error, write'))).not.toThrow();
    }
  });

  it('holds no password, token or phone number', () => {
    writeMainLog('error', 'GET /api/user?token=t0psecret&page=2 for 13812345678', {
      request: { password: 'hunter2', headers: { Authorization: 'Bearer abc.def' }, accessToken: 'xyz' },
    });
    writeMainLog('error', 'failed', new Error('Authorization: Bearer abc.def refused'));
    const text = logText();
    expect(text).toContain('token=[REDACTED]&page=2 for 138****5678');
    for (const secret of ['t0psecret', 'hunter2', 'abc.def', 'xyz', '13812345678']) {
      expect(text).not.toContain(secret);
    }
  });

  it('serialises what refers to itself', () => {
    const loop: Record<string, unknown> = {};
    loop.self = loop;
    expect(serializeError([loop, loop])).toBe('[Circular]\n[Circular]');
  });
});

it('tells in the next run’s log that a run ended badly', () => {
  const endedBadly = () => logText().match(/Previous session exited uncleanly/g)?.length ?? 0;
  installMainCrashRecoveryMarker();
  expect(endedBadly()).toBe(0);
  installMainCrashRecoveryMarker();
  expect(endedBadly()).toBe(1);
  writeCurrentObservabilitySession({ cleanShutdownAt: new Date().toISOString() });
  installMainCrashRecoveryMarker();
  expect(endedBadly()).toBe(1);
});

it('names log files by Shanghai time', () => {
  expect(formatLogFileTimestamp(Date.UTC(2026, 11, 25, 16, 51, 47, 123))).toBe('2026-12-26T00-51-47-123+08');
});

it('removes logs after their time, and needs no folder for it', () => {
  cleanupExpiredLogs(join(folder, 'nowhere'), HOUR_MS);
  const now = Date.now();
  for (const [name, hours] of [
    ['old.log', 73],
    ['young.log', 71],
    ['old.txt', 73],
  ] as const) {
    writeFileSync(join(folder, name), '');
    utimesSync(join(folder, name), now / 1000, (now - hours * HOUR_MS) / 1000);
  }
  cleanupExpiredLogs(folder, 72 * HOUR_MS, now);
  expect(['old.log', 'young.log', 'old.txt'].map((name) => existsSync(join(folder, name)))).toEqual([
    false,
    true,
    true,
  ]);
});

it('keeps what may leave the machine small and free of secrets', () => {
  const many = Object.fromEntries(Array.from({ length: 15 }, (_, index) => [`k${index}`, index]));
  expect(
    sanitizeMainPostHogValue({
      text: 'x'.repeat(300),
      url: 'https://a.b/c?mytoken=1&client-token=2&page=3',
      list: Array.from({ length: 20 }, (_, index) => index),
      many,
      orderRef: '7',
      nothing: undefined,
    }),
  ).toEqual({
    text: `${'x'.repeat(240)}...[truncated:300]`,
    url: 'https://a.b/c?mytoken=1&client-token=[REDACTED]&page=3',
    list: [0, 1, 2, 3, 4, 5, 6, 7],
    many: { ...Object.fromEntries(Object.entries(many).slice(0, 10)), __truncatedKeys: 5 },
    orderRef: '[REDACTED]',
    nothing: null,
  });
});

it('remembers the last events', () => {
  for (let index = 0; index < 130; index++) {
    addMainBreadcrumb({ type: 'test', name: `event ${index}`, source_process: 'main' });
  }
  const tail = getMainBreadcrumbTail();
  expect(tail.map((crumb) => crumb.name)).toEqual(Array.from({ length: 10 }, (_, i) => `event ${i + 120}`));
  expect(tail.every((crumb) => crumb.ts_offset_ms <= 0)).toBe(true);
});
