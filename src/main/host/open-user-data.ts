import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import type { DesktopShell } from '@/desktop-shell';
import { createCtpCredentialsFile } from './credentials/ctp-login-credentials';
import { type DataPaths, dataPathsOf, setTarvikDataPaths } from './storage/data-paths';
import {
  forgetLegacyPassword,
  migrateLegacyAppCache,
  migrateLegacyUserData,
} from './storage/legacy-migration';
import { openSettingsStore, type SettingsStore } from './storage/settings-store';

/**
 * Makes the user's data ready for use. Without it nothing can run: a failure is shown and ends the process.
 */
export async function openUserData(
  shell: DesktopShell,
  programDir: string,
): Promise<{ readonly paths: DataPaths; readonly settings: SettingsStore }> {
  const { userData } = shell.paths;
  try {
    mkdirSync(userData, { recursive: true });
    const paths = dataPathsOf(userData);
    setTarvikDataPaths(paths);
    const settings = openSettingsStore(userData);
    if (shell.app.isPackaged) {
      const legacyData = join(programDir, 'quorvane-tarvik-data');
      migrateLegacyUserData(legacyData, userData, settings);
      // Reading the account encrypts a password that came in the clear.
      createCtpCredentialsFile(userData).readAccount();
      forgetLegacyPassword(legacyData, userData);
    }
    migrateLegacyAppCache(paths);
    return { paths, settings };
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
