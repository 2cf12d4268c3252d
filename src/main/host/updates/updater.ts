import type {
  UpdateCheckResult,
  UpdateInstallResult,
  UpdateProgress,
  UpdateSnapshot,
  UpdateStatus,
  UpdateVersionInfo,
} from '@/bridge';
import type { ReleaseInfo, UpdateService } from '@/desktop-shell';
import { HOUR_MS } from '@/shared-core/clock';
import { isUpdateWindow, msUntilUpdateWindowChange, planForcedUpdateSync } from './update-window';
import { removeStaleUpdaterCache } from './updater-cache';
import type { UpdaterLog } from './updater-log';

const AUTO_UPDATE_CHECK_INTERVAL_MS = HOUR_MS;
const EMPTY_PROGRESS: UpdateProgress = { percent: 0, bytes: 0, total: 0 };

export interface UpdateFailureReport {
  readonly version: string;
  readonly phase: 'download' | 'install';
  readonly reason: string;
  readonly platform: string;
  readonly forceUpdate: boolean;
}

export interface DesktopUpdaterOptions {
  readonly service: UpdateService;
  readonly currentVersion: string;
  readonly log: UpdaterLog;
  readonly publish: (snapshot: UpdateSnapshot) => void;
  readonly onFailure: (report: UpdateFailureReport) => void;
  /** Whether stop orders wait that nobody would watch any more after a restart. */
  readonly watchesStops: () => boolean;
}

export type DesktopUpdater = ReturnType<typeof createDesktopUpdater>;

function messageOf(error: unknown, fallback: string): string {
  // A connection that failed: Node.js says "fetch failed", whatever the cause.
  if (error instanceof TypeError && error.cause) return '网络请求失败';
  if (error instanceof DOMException && error.name === 'TimeoutError') return '请求超时';
  return (error instanceof Error && error.message) || fallback;
}

const versionInfoOf = ({ version, forceUpdate, releaseNotes }: ReleaseInfo): UpdateVersionInfo => ({
  latestVersion: version,
  forceUpdate: forceUpdate === true,
  ...(typeof releaseNotes === 'string' && { releaseNotes }),
});

/** Finds, fetches and installs new versions. A forced one goes in by itself, but only outside trading hours. */
export function createDesktopUpdater(options: DesktopUpdaterOptions) {
  const { service, log } = options;
  let versionInfo: UpdateVersionInfo | null = null;
  let snapshot: UpdateSnapshot = {
    revision: 0,
    status: 'idle',
    versionInfo: null,
    progress: EMPTY_PROGRESS,
    errorMessage: null,
    inUpdateWindow: isUpdateWindow(),
  };
  let check: Promise<UpdateCheckResult> | null = null;
  let download: Promise<void> | null = null;
  let cleanup: Promise<void> = Promise.resolve();
  let installInProgress = false;
  let windowTimer: NodeJS.Timeout | undefined;
  let checkTimer: NodeJS.Timeout | undefined;

  function publish(change: Partial<UpdateSnapshot> = {}): void {
    snapshot = {
      ...snapshot,
      ...change,
      inUpdateWindow: isUpdateWindow(),
      revision: snapshot.revision + 1,
    };
    options.publish(snapshot);
  }

  function setStatus(status: UpdateStatus, message?: string): void {
    publish({
      status,
      errorMessage: status === 'error' ? message || '未知错误' : null,
      ...(status !== 'error' && { versionInfo: status === 'idle' ? null : versionInfo }),
      ...((status === 'idle' || status === 'available') && { progress: EMPTY_PROGRESS }),
    });
    syncForcedUpdateWindow();
  }

  function syncForcedUpdateWindow(): void {
    const plan = planForcedUpdateSync({
      forceUpdate: versionInfo?.forceUpdate ?? false,
      status: snapshot.status,
      installInProgress,
      wasInWindow: snapshot.inUpdateWindow,
      inWindow: isUpdateWindow(),
    });
    if (plan.install && versionInfo && options.watchesStops()) {
      // From now on it is a release like any other: the user restarts into it, or his next exit does.
      versionInfo = { ...versionInfo, forceUpdate: false };
      publish({ versionInfo });
      return;
    }
    if (plan.publish) publish();
    if (!plan.schedule) {
      clearTimeout(windowTimer);
      windowTimer = undefined;
    }
    if (plan.install) installUpdate();
    else if (plan.schedule)
      windowTimer ??= setTimeout(onWindowTimer, Math.max(1, msUntilUpdateWindowChange()));
  }

  function onWindowTimer(): void {
    windowTimer = undefined;
    syncForcedUpdateWindow();
  }

  async function runUpdateCheck(): Promise<UpdateCheckResult> {
    try {
      const found = await service.check();
      if (!found.available) {
        versionInfo = null;
        setStatus('idle');
        return { status: 'no-update', latestVersion: found.version ?? options.currentVersion };
      }
      versionInfo = versionInfoOf(found.release);
      const result = { status: 'available', ...versionInfo } as const;
      setStatus('available');
      if (versionInfo.forceUpdate) downloadUpdate().catch(() => {});
      return result;
    } catch (error) {
      const message = messageOf(error, 'Check update failed');
      log('error', `[check] ${message}`);
      setStatus('error', message);
      return { status: 'error', message };
    }
  }

  async function checkForUpdates(): Promise<UpdateCheckResult> {
    if (versionInfo && (snapshot.status === 'downloading' || snapshot.status === 'downloaded')) {
      syncForcedUpdateWindow();
      return { status: 'available', ...versionInfo };
    }
    check ??= runUpdateCheck().finally(() => {
      check = null;
    });
    return check;
  }

  async function downloadUpdate(): Promise<void> {
    if (!versionInfo) {
      setStatus('error', 'No update information available');
      return;
    }
    download ??= runDownload().finally(() => {
      download = null;
    });
    await download;
  }

  async function runDownload(): Promise<void> {
    setStatus('downloading');
    await cleanup;
    await service.download();
  }

  function installUpdate(): UpdateInstallResult {
    // Another window may have asked first.
    if (installInProgress) return { ok: true, willQuit: true };
    if (snapshot.status !== 'downloaded') {
      const message = 'No downloaded update available';
      setStatus('error', message);
      return { ok: false, message };
    }
    installInProgress = true;
    service.quitAndInstall();
    return { ok: true, willQuit: true };
  }

  function reportFailure(phase: UpdateFailureReport['phase'], reason: string): void {
    if (!versionInfo) return;
    const { latestVersion: version, forceUpdate } = versionInfo;
    options.onFailure({ version, phase, reason, platform: process.platform, forceUpdate });
  }

  service.setLogger(log);
  const subscriptions = [
    service.on('progress', ({ percent, transferred, total }) =>
      publish({ progress: { percent, bytes: transferred, total } }),
    ),
    service.on('downloaded', () => setStatus('downloaded')),
    service.on('cancelled', () => setStatus('idle')),
    service.on('error', (error) => {
      const message = messageOf(error, 'Update failed');
      log('error', `[event] ${message}`);
      if (snapshot.status === 'downloading') reportFailure('download', message);
      if (installInProgress) {
        installInProgress = false;
        reportFailure('install', message);
      }
      setStatus('error', message);
    }),
  ];

  return {
    checkForUpdates,
    downloadUpdate,
    installUpdate,
    getUpdateSnapshot: (): UpdateSnapshot => ({ ...snapshot, inUpdateWindow: isUpdateWindow() }),
    isUpdateInstallInProgress: () => installInProgress,
    /** Looks for updates now and every hour. */
    startSchedule(): void {
      cleanup = removeStaleUpdaterCache(service, options.currentVersion, log);
      void cleanup.then(checkForUpdates);
      checkTimer = setInterval(() => void checkForUpdates(), AUTO_UPDATE_CHECK_INTERVAL_MS).unref();
    },
    dispose(): void {
      for (const undo of subscriptions) undo();
      clearTimeout(windowTimer);
      clearInterval(checkTimer);
    },
  };
}
