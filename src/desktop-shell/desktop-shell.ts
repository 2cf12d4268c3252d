import { spawn } from 'node:child_process';
import { mkdirSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { ChannelRegistry } from './channel-registry';
import { createChromiumDesktop } from './chromium/chromium-desktop';
import { createDialogs } from './dialogs';
import { Emitter } from './emitter';
import { exitWith } from './system/exit-with';
import { type InstanceLock, lockInstance } from './system/instance-lock';
import { openExternal } from './system/open-external';
import { systemSecretStore } from './system/secret-store';
import { createSecureStorage } from './system/secure-storage';
import { downloadsFolder, userDataFolder } from './system/user-folders';
import type { AppEvents, DesktopShell, DesktopShellOptions, ShellPaths } from './types';
import { createUpdateService } from './updates/update-service';

const SHELL_VERSION = '1.0.0';
const SIGNALS = ['SIGINT', 'SIGTERM', 'SIGHUP'] as const;
/** One press of Ctrl+C comes from the terminal and again from whoever started the app. */
const SAME_PRESS_MS = 1000;

/** A keyring that takes longer waits for its user. */
const KEYRING_PATIENCE_MS = 2000;

/** Answers at once and starts in the background; windows can be created when `app.whenReady()` has completed. */
export function createDesktopShell(options: DesktopShellOptions): DesktopShell {
  const log = options.log ?? (() => {});
  const paths: ShellPaths = {
    userData: options.userDataDir ?? userDataFolder(options.appId),
    temp: tmpdir(),
    resources: options.resourcesDir,
    downloads: downloadsFolder(),
  };
  try {
    mkdirSync(paths.userData, { recursive: true, mode: 0o700 });
  } catch {
    // Whoever opens the user's data fails as well, and can tell him why.
  }

  const events = new Emitter<AppEvents>((error) => log('error', 'A listener of the app has failed', error));
  const channels = new ChannelRegistry();
  const secureStorage = createSecureStorage(systemSecretStore(options.appId, paths.userData), (reason) =>
    log('warn', `Secrets are kept for this run only: ${reason}`),
  );
  const desktop = createChromiumDesktop({
    shell: options,
    profileDir: join(paths.userData, 'browser'),
    channels,
    log,
    onLastWindowClosed: () => requestQuit(false),
    onBrowserGone({ exitCode, signal }) {
      log('error', 'The browser has gone', { exitCode, signal });
      events.emit('helperGone', { type: 'Browser', reason: signal ?? 'exited', exitCode });
      requestQuit(true);
    },
  });

  const updates = createUpdateService({
    userData: paths.userData,
    appVersion: options.appVersion,
    feed: options.packaged ? process.env.QUORVANE_TARVIK_UPDATE_FEED : undefined,
    publicKey: process.env.QUORVANE_TARVIK_UPDATE_KEY,
    restart() {
      relaunches = true;
      requestQuit(false);
    },
  });

  let lock: InstanceLock | null = null;
  let isReady = false;
  let relaunches = false;
  let exiting: Promise<never> | null = null;
  /** When the system or the terminal ended the app. It does not come back by itself then. */
  let endedAt: number | null = null;

  async function start(): Promise<void> {
    lock = await lockInstance(paths.userData, () => events.emit('activated'));
    if (!lock) {
      console.log(`${options.appName} is already running: its window comes to the front.`);
      process.exit(0);
    }
    const opened = secureStorage.open();
    await desktop.start();
    const timer = setTimeout(() => {
      // The browser may go in the meantime.
      desktop.showDelay('正在等待系统密钥环解锁…').catch(() => {});
    }, KEYRING_PATIENCE_MS);
    await opened;
    clearTimeout(timer);
    isReady = true;
  }

  function requestQuit(urgent: boolean): void {
    if (!exiting && events.ask('quitRequested', { urgent }) === 'free') void exit(0);
  }

  async function end(status: number): Promise<never> {
    await Promise.all([desktop.close(), updates.installDownloaded()]);
    await lock?.release();
    if (relaunches && endedAt === null) {
      // Whoever started the app can offer to start it again, and then keeps what runs beside it.
      const { QUORVANE_TARVIK_RELAUNCH_STATUS: relaunchStatus } = process.env;
      if (relaunchStatus) exitWith(Number(relaunchStatus));
      const args = [...process.execArgv, ...process.argv.slice(1)];
      spawn(process.execPath, args, { detached: true, stdio: 'inherit' }).unref();
      // After a failure the former version would start beside it.
      process.exit(0);
    }
    process.exit(status);
  }

  function exit(status: number): Promise<never> {
    exiting ??= end(status);
    return exiting;
  }

  for (const signal of SIGNALS) {
    process.on(signal, () => {
      const now = performance.now();
      if (endedAt !== null && now - endedAt > SAME_PRESS_MS) void exit(1);
      endedAt ??= now;
      requestQuit(true);
    });
  }

  const ready = start();
  // Whoever waits for the shell hears of the failure.
  ready.catch(() => {});

  return {
    app: {
      name: options.appName,
      version: options.appVersion,
      isPackaged: options.packaged,
      versions: {
        shell: SHELL_VERSION,
        get engine() {
          return desktop.engineVersion();
        },
      },
      whenReady: () => ready,
      requestQuit: () => requestQuit(false),
      exit: (status = 0) => exit(status),
      relaunch() {
        relaunches = true;
      },
      on: (event, listener) => events.on(event, listener),
    },
    paths,
    capabilities: desktop.capabilities,
    windows: desktop.windows,
    channels,
    screen: desktop.screen,
    dialogs: createDialogs({
      downloads: paths.downloads,
      temp: paths.temp,
      hasDisplay: () => desktop.capabilities.display,
      windows: () => (isReady && !exiting ? desktop.windows : null),
    }),
    secureStorage,
    updates,
    openExternal,
  };
}
