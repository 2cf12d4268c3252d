import { mkdirSync, mkdtempSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { buffer } from 'node:stream/consumers';
import { strFromU8, unzipSync } from 'fflate';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { HOUR_MS } from '@/shared-core/clock';
import { dataPathsOf, setTarvikDataPaths } from '../storage/data-paths';
import { cleanupLogsZip, collectLogs } from './log-archive';
import { createLogUploader } from './log-upload';

let folder: string;
let logDir: string;

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'tarvik-logs-'));
  setTarvikDataPaths(dataPathsOf(folder));
  logDir = dataPathsOf(folder).logDir;
  mkdirSync(logDir);
  for (const level of ['info', 'warn'] as const) vi.spyOn(console, level).mockReturnValue();
});
afterEach(() => rmSync(folder, { recursive: true }));

function writeLog(name: string, ageHours = 0): void {
  writeFileSync(join(logDir, name), `content of ${name}`);
  utimesSync(join(logDir, name), Date.now() / 1000, (Date.now() - ageHours * HOUR_MS) / 1000);
}

it('collects the newest logs of each kind', async () => {
  await expect(collectLogs(logDir)).rejects.toThrow('No log files found');
  for (let age = 0; age < 7; age++) writeLog(`quorvane-tarvik-main-${age}.log`, age);
  writeLog('morix-old.log', 73);
  writeLog('morix-new.log', 71);
  writeLog('quorvane-tarvik-update-checker.log');
  writeLog('something-else.log');
  const { zipBase64, fileCount, totalSize } = await collectLogs(logDir);
  const files = unzipSync(Buffer.from(zipBase64, 'base64'));
  expect(Object.keys(files)).toEqual([
    ...[0, 1, 2, 3, 4].map((age) => `quorvane-tarvik-main-${age}.log`),
    'morix-new.log',
    'quorvane-tarvik-update-checker.log',
  ]);
  expect(fileCount).toBe(7);
  expect(totalSize).toBe(Object.values(files).reduce((sum, file) => sum + file.length, 0));
});

it('removes only log archives of the temporary folder', async () => {
  const archive = join(folder, 'quorvane-logs-1.zip');
  writeFileSync(archive, '');
  for (const path of ['', 7, join(logDir, '..', 'sub', 'quorvane-logs-1.zip'), join(folder, 'other.zip')]) {
    await cleanupLogsZip(path, folder);
  }
  await expect(cleanupLogsZip(archive, logDir)).resolves.toBeUndefined();
  expect(() => writeFileSync(archive, '', { flag: 'wx' })).toThrow('EEXIST');
  await cleanupLogsZip(archive, folder);
  expect(() => writeFileSync(archive, '', { flag: 'wx' })).not.toThrow();
});

it('uploads the logs of a failed update, once in a while', async () => {
  const uploads: { authorization: string | undefined; form: FormData }[] = [];
  const server: Server = createServer(async (request, response) => {
    const body = new Response(new Uint8Array(await buffer(request)), {
      headers: { 'content-type': request.headers['content-type'] ?? '' },
    });
    uploads.push({ authorization: request.headers.authorization, form: await body.formData() });
    response.end(JSON.stringify({ result: { downloadUrl: 'https://logs/1' } }));
  });
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening));
  writeLog('quorvane-tarvik-update-checker.log');

  let now = 1_000_000;
  const upload = createLogUploader({
    webOrigin: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    appVersion: '1.0.0',
    shellVersion: () => '9',
    logDir,
    readAuthToken: () => 'token-1',
    getGatewayLogPath: () => join(logDir, 'missing.log'),
    now: () => now,
  });
  const report = {
    version: '2.0.0',
    phase: 'download',
    reason: 'no route',
    platform: 'linux',
    forceUpdate: false,
  } as const;
  await expect(upload(report)).resolves.toBe('https://logs/1');
  await expect(upload(report)).resolves.toBeNull();
  expect(uploads).toHaveLength(1);
  const { authorization, form } = uploads[0]!;
  expect(authorization).toBe('Bearer token-1');
  expect(form.get('description')).toBe('[auto] auto_update_failed:2.0.0:download:no route');
  const files = unzipSync(new Uint8Array(await (form.get('file') as File).arrayBuffer()));
  const incident = JSON.parse(strFromU8(files['incident.json']!));
  expect(incident.logFiles).toEqual(Object.keys(files).filter((name) => name.startsWith('logs/')));
  expect(incident.error.error_message).toBe('no route');

  server.closeAllConnections();
  await new Promise((closed) => server.close(closed));
  now += 60_000;
  await expect(upload(report)).resolves.toBeNull();
});
