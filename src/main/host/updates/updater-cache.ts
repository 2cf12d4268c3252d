import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import type { UpdateService } from '@/desktop-shell';
import { isRecord } from '@/shared-core/records';
import { readJsonFile } from '../storage/files';
import type { UpdaterLog } from './updater-log';

const LEFTOVERS = ['update.zip', 'current.blockmap'];

const versionOf = (text: string) => /(\d+)\.(\d+)\.(\d+)/.exec(text)?.slice(1).map(Number);

/** Whether the package that waits for its installation is no newer than what runs. */
export function isPendingUpdateInstalled(fileName: string, currentVersion: string): boolean {
  const pending = versionOf(fileName);
  const current = versionOf(currentVersion);
  if (!pending || !current) return false;
  const difference = pending.map((part, index) => part - current[index]!).find((part) => part !== 0);
  return difference === undefined || difference < 0;
}

/** Removes what earlier updates left behind; never fails. */
export async function removeStaleUpdaterCache(
  service: Pick<UpdateService, 'cacheDir' | 'pendingDir'>,
  currentVersion: string,
  log: UpdaterLog,
): Promise<void> {
  try {
    for (const name of LEFTOVERS) await rm(join(service.cacheDir, name), { force: true });
    const pending = readJsonFile(join(service.pendingDir, 'update-info.json'));
    if (!isRecord(pending) || typeof pending.fileName !== 'string') return;
    if (!isPendingUpdateInstalled(pending.fileName, currentVersion)) return;
    await rm(service.pendingDir, { recursive: true, force: true });
    log('info', `[cleanup] removed installed pending update ${pending.fileName}`);
  } catch (error) {
    log('warn', `[cleanup] ${error instanceof Error ? error.message : 'Updater cache cleanup failed'}`);
  }
}
