import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import type { DesktopShell } from '@/desktop-shell';
import { deleteStoredCtpPassword } from './credentials/remembered-ctp-account';
import { type DataPaths, dataPathsOf, setTarvikDataPaths } from './storage/data-paths';
import { makeWayForFolder } from './storage/files';
import { migrateLegacyAppCache, migrateLegacyUserData } from './storage/legacy-migration';
import { createLossReport, type LossReport } from './storage/loss-report';
import { openSettingsStore, type SettingsStore } from './storage/settings-store';

export interface UserData {
  readonly paths: DataPaths;
  readonly settings: SettingsStore;
  readonly losses: LossReport;
}

/**
 * Makes the user's data ready for use. Without it nothing can run: a failure is shown and ends the process.
 */
export async function openUserData(shell: DesktopShell, programDir: string): Promise<UserData> {
  const { userData } = shell.paths;
  try {
    mkdirSync(userData, { recursive: true });
    const paths = dataPathsOf(userData);
    const { logDir, appCacheDir, instrumentCacheDir, ctpDataRoot } = paths;
    [logDir, appCacheDir, instrumentCacheDir, ctpDataRoot].forEach(makeWayForFolder);
    setTarvikDataPaths(paths);
    const losses = createLossReport(shell.dialogs);
    const settings = openSettingsStore(userData, losses.report);
    if (shell.app.isPackaged) {
      const legacyData = join(programDir, 'quorvane-tarvik-data');
      migrateLegacyUserData(legacyData, userData, settings, losses.report);
      deleteStoredCtpPassword(legacyData);
    }
    deleteStoredCtpPassword(userData);
    migrateLegacyAppCache(paths);
    return { paths, settings, losses };
  } catch (error) {
    const reason = error instanceof Error ? error.message : String(error);
    await shell.dialogs.showMessageBox({
      type: 'error',
      title: 'Quorvane Tarvik 数据目录不可用',
      message: `无法初始化用户数据目录：\n${userData}\n\n${reason}`,
    });
    return shell.app.exit(1);
  }
}
