import { existsSync } from 'node:fs';
import { readdir, readFile, rm, stat } from 'node:fs/promises';
import { basename, join, resolve } from 'node:path';
import { type AsyncZippable, zip } from 'fflate';
import type { CollectedLogs } from '@/bridge';
import { logRetentionMs } from '../log/log-file';

export const updateCheckerLogFileName = 'quorvane-tarvik-update-checker.log';

const logUploadMaxFilesPerKind = 5;
const KIND_PREFIXES = ['quorvane-tarvik-main-', 'morix-'];

/** The newest files of each kind: main logs, gateway logs, the updater's log. */
async function pickRecentLogFiles(logDir: string, now = Date.now()): Promise<string[]> {
  if (!existsSync(logDir)) return [];
  const logs = (await readdir(logDir, { withFileTypes: true })).filter(
    (entry) => entry.isFile() && entry.name.endsWith('.log'),
  );
  const recent = await Promise.all(
    logs.map(async ({ name }) => ({ name, modified: (await stat(join(logDir, name))).mtimeMs })),
  );
  const names = recent
    .filter(({ modified }) => modified >= now - logRetentionMs)
    .sort((a, b) => b.modified - a.modified)
    .map(({ name }) => name);
  return [
    ...KIND_PREFIXES.flatMap((prefix) =>
      names.filter((name) => name.startsWith(prefix)).slice(0, logUploadMaxFilesPerKind),
    ),
    ...names.filter((name) => name === updateCheckerLogFileName),
  ];
}

export async function collectLogs(logDir: string): Promise<CollectedLogs> {
  const names = await pickRecentLogFiles(logDir);
  if (names.length === 0) throw new Error('No log files found');
  const files = await readLogFiles(names.map((name) => join(logDir, name)));
  return {
    zipBase64: Buffer.from(await zipFiles(files)).toString('base64'),
    fileCount: names.length,
    totalSize: Object.values(files).reduce((sum, content) => sum + content.length, 0),
  };
}

export async function readLogFiles(
  paths: readonly string[],
  folder = '',
): Promise<Record<string, Uint8Array>> {
  const contents = await Promise.all(paths.map((path) => readFile(path)));
  return Object.fromEntries(paths.map((path, index) => [folder + basename(path), contents[index]!]));
}

export function zipFiles(files: AsyncZippable): Promise<Uint8Array> {
  return new Promise((resolve, reject) => {
    zip(files, (error, archive) => (error ? reject(error) : resolve(archive)));
  });
}

/** Removes an archive that a page names; anything but a log archive in the temporary folder stays. */
export async function cleanupLogsZip(zipPath: unknown, tempDir: string): Promise<void> {
  if (typeof zipPath !== 'string' || !/^quorvane-logs-.*\.zip$/.test(basename(zipPath))) return;
  if (resolve(zipPath) === join(resolve(tempDir), basename(zipPath))) await rm(zipPath, { force: true });
}
