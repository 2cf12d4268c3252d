import { cpSync, existsSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { isRecord } from '@/shared-core/records';
import { type DataPaths, dataPathsOf } from './data-paths';
import type { ReportLoss } from './loss-report';
import type { SettingsStore } from './settings-store';

const MARKER = 'tarvik-data-migration-v2';

const COPY_FILES = [
  'auth-session.json',
  'quorvane-login-credentials.json',
  'quorvane-login-credentials.key',
  'ctp-login-credentials.json',
  'ctp-reverse-position-tasks.json',
];

/**
 * Copies a file or a whole folder; an existing target always wins. It appears under its name only when it is
 * complete, for a half-copied one would count as done at the next start.
 */
function copyIfMissing(source: string, target: string): void {
  if (!existsSync(source) || existsSync(target)) return;
  const partial = `${target}.partial`;
  mkdirSync(dirname(target), { recursive: true });
  rmSync(partial, { recursive: true, force: true });
  cpSync(source, partial, { recursive: true });
  renameSync(partial, target);
  if (!existsSync(target)) throw new Error(`迁移文件失败：${source} -> ${target}`);
}

/**
 * Takes over, once, the data that older versions kept beside the program. A failure leaves no marker, so that
 * the next start tries again; what has been copied by then stays.
 */
export function migrateLegacyUserData(
  legacyDataDir: string,
  userDataDir: string,
  settings: Pick<SettingsStore, 'get' | 'set'>,
  reportLoss: ReportLoss,
): void {
  mkdirSync(userDataDir, { recursive: true });
  const marker = join(userDataDir, MARKER);
  if (existsSync(marker)) return;
  const paths = dataPathsOf(userDataDir);
  for (const name of COPY_FILES) copyIfMissing(join(legacyDataDir, name), join(userDataDir, name));
  copyIfMissing(join(legacyDataDir, 'logs'), paths.logDir);
  copyIfMissing(join(legacyDataDir, 'ctp', 'instrument-cache'), paths.instrumentCacheDir);
  importLegacySettings(legacyDataDir, settings, reportLoss);
  writeFileSync(marker, `${MARKER}\n`);
}

/** Where the instrument cache lay before it moved. */
export function migrateLegacyAppCache(paths: DataPaths): void {
  copyIfMissing(join(paths.userDataDir, 'cache', 'instrument-cache'), paths.instrumentCacheDir);
}

function importLegacySettings(
  folder: string,
  settings: Pick<SettingsStore, 'get' | 'set'>,
  reportLoss: ReportLoss,
): void {
  const read = (name: string, lost: string) => readLegacyRecord(join(folder, name), lost, reportLoss);
  const device = read('device-id.json', '旧版本的设备编号已损坏，将使用新的编号。');
  const user = read('user-settings.json', '旧版本的窗口位置已损坏，已恢复默认。');
  const found = {
    deviceId: device?.deviceId,
    window: user?.version === 1 ? user.window : undefined,
    ctpThresholds: read(
      'ctp-product-threshold-config.json',
      '旧版本的委托次数阈值已损坏，请重新设置各交易账户的阈值。',
    ),
  };
  for (const key of ['deviceId', 'window', 'ctpThresholds'] as const) {
    if (found[key] && !settings.get(key)) settings.set(key, found[key]);
  }
}

/** A damaged file stays damaged: to fail for it would keep the app from ever starting. */
function readLegacyRecord(
  path: string,
  lost: string,
  reportLoss: ReportLoss,
): Record<string, unknown> | undefined {
  if (!existsSync(path)) return undefined;
  const text = readFileSync(path, 'utf8');
  try {
    const value: unknown = JSON.parse(text);
    return isRecord(value) ? value : undefined;
  } catch {
    reportLoss(path, lost);
    return undefined;
  }
}
