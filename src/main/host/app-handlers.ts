/*
 * Connects calls from the app's windows with the services of the main process. Each handler passes
 * on what its service needs, adding what the page does not supply, such as the shell, the settings
 * store or the log folder, and hands back what the service returns.
 */
import type { BridgeHandlers } from '@/bridge';
import type { DesktopShell, ShellWindow } from '@/desktop-shell';
import { writeRendererLog } from './log/main-log';
import { resolveDeviceId } from './services/device-id';
import { cleanupLogsZip, collectLogs } from './services/log-archive';
import { saveExportFile } from './services/save-export-file';
import { getSystemInfo } from './services/system-info';
import type { SettingsStore } from './storage/settings-store';
import type { DesktopUpdater } from './updates/updater';
import { openExternalUrl } from './windows/external-links';

/**
 * Ties names and signatures to the bridge: a handler that is missing or of the wrong shape fails
 * to compile.
 */
type Handlers = Pick<
  BridgeHandlers<ShellWindow>,
  | 'writeLog'
  | 'collectLogs'
  | 'cleanupLogsZip'
  | 'openExternalUrl'
  | 'getDeviceId'
  | 'saveExportFile'
  | 'getSystemInfo'
  | 'getUpdateState'
  | 'checkUpdate'
  | 'startDownload'
  | 'installUpdate'
>;

export function createAppHandlers(
  shell: DesktopShell,
  settings: SettingsStore,
  updater: DesktopUpdater,
  logDir: string,
): Handlers {
  return {
    writeLog: (_win, entry) => writeRendererLog(entry),
    collectLogs: () => collectLogs(logDir),
    // The temp folder goes along with the path that the window names.
    cleanupLogsZip: (_win, path) => cleanupLogsZip(path, shell.paths.temp),
    openExternalUrl: (_win, url) => openExternalUrl(shell, url),
    getDeviceId: () => resolveDeviceId(settings),
    saveExportFile: (win, file) => saveExportFile(shell, win, file),
    getSystemInfo: () => getSystemInfo(shell.app),
    getUpdateState: () => updater.getUpdateSnapshot(),
    checkUpdate: () => updater.checkForUpdates(),
    startDownload: () => updater.downloadUpdate(),
    installUpdate: () => updater.installUpdate(),
  };
}
