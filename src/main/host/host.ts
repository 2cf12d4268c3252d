import { join } from 'node:path';
import type { ServiceSettings } from '@/bridge';
import { confirmInstalledVersion, type DesktopShell, isVersionUnconfirmed } from '@/desktop-shell';
import { createTradingHost } from '../trading/trading-host';
import { createAppHandlers } from './app-handlers';
import { installAutomation } from './automation';
import { followBrowserLoss } from './browser-loss';
import { createAuthHandlers } from './credentials/auth-handlers';
import { createAuthSessionStore } from './credentials/auth-session-store';
import { logoutSessionOnQuit } from './credentials/logout-on-quit';
import { createQuorvaneCredentialsFile } from './credentials/quorvane-login-credentials';
import { createRememberedCtpAccount } from './credentials/remembered-ctp-account';
import { createCtpMainStorage } from './credentials/trading-storage';
import { installMainProcessErrorHandlers } from './log/error-dialog';
import { cleanupExpiredLogs, logRetentionMs } from './log/log-file';
import { writeMainLog } from './log/main-log';
import { installMainCrashRecoveryMarker, writeCurrentObservabilitySession } from './log/session-marker';
import type { UserData } from './open-user-data';
import { coordinateQuit, type QuitCoordinator } from './quit';
import { registerBridge } from './register-bridge';
import { updateCheckerLogFileName } from './services/log-archive';
import { createLogUploader } from './services/log-upload';
import { getSystemInfo } from './services/system-info';
import { removeLeftoverFiles } from './storage/files';
import { createDesktopUpdater } from './updates/updater';
import { createUpdaterLog } from './updates/updater-log';
import { installRendererWindowHandlers } from './windows/renderer-window';
import { sendToWindow } from './windows/send-to-window';
import { createSettlementWindow } from './windows/settlement-window';
import { createWindowHandlers } from './windows/window-handlers';
import { createWindowManager, isLoginWindowRoute } from './windows/window-manager';
import { createWorkspaceTabWindows } from './windows/workspace-tab-windows';

/** A remembered session passes the sign-in page by itself. */
const STARTUP_ROUTE = '/login';

export interface HostOptions extends UserData {
  readonly shell: DesktopShell;
  readonly services: ServiceSettings;
  readonly automated: boolean;
}

/** Puts the parts of the main process together and brings the app up. */
export async function startHost(options: HostOptions): Promise<void> {
  const { shell, paths, settings, losses, services } = options;
  installMainProcessErrorHandlers(shell);
  cleanupExpiredLogs(paths.logDir, logRetentionMs);

  const authSession = createAuthSessionStore(paths.userDataDir, shell.secureStorage);
  const ctpAccount = createRememberedCtpAccount(paths.userDataDir);
  const quorvaneCredentials = createQuorvaneCredentialsFile(paths.userDataDir);
  const trading = createTradingHost({
    shell,
    paths,
    webOrigin: services.webOrigin,
    storage: createCtpMainStorage({
      userDataDir: paths.userDataDir,
      settings,
      rememberAccount: ctpAccount.save,
      reportLoss: losses.report,
    }),
    getAppWindow: () => windows.getAppWindow(),
    hasShutdownStarted: () => quit.hasShutdownStarted(),
    restartApp: () => quit.restartApp(),
  });

  const updater = createDesktopUpdater({
    service: shell.updates,
    currentVersion: shell.app.version,
    log: createUpdaterLog(join(paths.logDir, updateCheckerLogFileName)),
    publish: (snapshot) => {
      for (const win of shell.windows.all()) sendToWindow(win, 'onUpdateStateChanged', snapshot);
    },
    onFailure: createLogUploader({
      webOrigin: services.webOrigin,
      appVersion: shell.app.version,
      shellVersion: () => shell.app.versions.shell,
      logDir: paths.logDir,
      readAuthToken: authSession.read,
      getGatewayLogPath: trading.getGatewayLogPath,
    }),
    watchesStops: () => trading.countWatchedStops() > 0,
  });

  let quit: QuitCoordinator;
  const isQuitting = () => quit.hasShutdownStarted();
  const tabWindows = createWorkspaceTabWindows({
    shell,
    getMainWindow: () => windows.getAppWindow(),
    installWindowHandlers: (win) => installRendererWindowHandlers(shell, win, trading.clearCtpSender),
    isQuitting,
  });
  const windows = createWindowManager({
    shell,
    settings,
    onPageEnded: trading.clearCtpSender,
    mayClose: () => isQuitting() || updater.isUpdateInstallInProgress(),
    onLoginPhase: tabWindows.closeAll,
    onClosed: tabWindows.closeAll,
  });

  const { countWatchedStops, isTrading } = trading;
  const browserLoss = followBrowserLoss({ shell, isQuitting, countWatchedStops });
  quit = coordinateQuit({
    shell,
    getAppWindow: windows.getAppWindow,
    bringAppWindowToFront: windows.bringAppWindowToFront,
    needsNoQuestion: () =>
      !shell.app.isPackaged ||
      updater.isUpdateInstallInProgress() ||
      // Trading may have outlived the sign-in, and with it the stop orders.
      (isLoginWindowRoute(windows.getRoute()) && !isTrading()),
    isTrading,
    countWatchedStops,
    hasNeverRun: () => isVersionUnconfirmed(paths.userDataDir),
    async shutDown() {
      writeCurrentObservabilitySession(browserLoss.describeEnd());
      windows.flushAppWindowSettings();
      updater.dispose();
      const ended = await Promise.allSettled([endProcessSession(), trading.shutdown()]);
      const failure = ended.find((end) => end.status === 'rejected');
      if (failure) throw failure.reason;
    },
  });

  async function endProcessSession(): Promise<void> {
    const token = authSession.getPersistence() === 'process' ? authSession.read() : null;
    if (token === null) return;
    authSession.clear();
    if (services.webOrigin) await logoutSessionOnQuit(services.webOrigin, token);
  }

  registerBridge(shell.channels, {
    ...createWindowHandlers(
      windows,
      tabWindows,
      quit,
      () => shell.app.requestQuit(),
      () => confirmInstalledVersion(paths.userDataDir),
    ),
    ...tabWindows.handlers,
    ...createSettlementWindow(shell),
    ...createAuthHandlers(authSession, ctpAccount, quorvaneCredentials),
    ...createAppHandlers(shell, settings, updater, paths.logDir),
    ...trading.handlers,
  });

  if (options.automated) installAutomation(shell, windows);

  await shell.app.whenReady();
  await windows.showAppWindow(STARTUP_ROUTE);
  // The window's page is on its way: what follows costs no waiting.
  losses.start();
  await browserLoss.tellRestart(installMainCrashRecoveryMarker());
  const leftovers = removeLeftoverFiles(paths.userDataDir);
  if (leftovers.length > 0) writeMainLog('warn', 'Removed files of an interrupted write', leftovers);
  writeMainLog('info', `App ready. packaged=${shell.app.isPackaged}`);
  writeMainLog('info', 'Running on', getSystemInfo(shell.app), { echoConsole: false });
  shell.app.on('activated', () => {
    if (isQuitting()) return;
    if (shell.windows.all().length === 0) void windows.showAppWindow(STARTUP_ROUTE);
    else void windows.bringAppWindowToFront();
  });
  if (shell.app.isPackaged || process.env.QUORVANE_DEV_AUTO_UPDATE === 'true') updater.startSchedule();
  trading.start();
}
