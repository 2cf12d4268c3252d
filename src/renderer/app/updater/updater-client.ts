import { create } from 'zustand';
import type { UpdateCheckResult, UpdateSnapshot } from '@/bridge';
import { finishSession } from '../../ground/session/session-ending';
import { getElectronAPI } from '../../ground/window/desktop-bridge';

type DownloadedHandler = (snapshot: UpdateSnapshot) => void;

const useUpdateSnapshot = create<UpdateSnapshot>(() => ({
  revision: -1,
  status: 'idle',
  versionInfo: null,
  progress: { percent: 0, bytes: 0, total: 0 },
  errorMessage: null,
  inUpdateWindow: false,
}));

let subscribed = false;
let onUpdateDownloaded: DownloadedHandler | null = null;
let reportedDownload = '';

function notifyUpdateDownloaded(snapshot: UpdateSnapshot) {
  const { versionInfo } = snapshot;
  if (!versionInfo?.latestVersion || !onUpdateDownloaded) return;
  const download = `${versionInfo.latestVersion}:${versionInfo.forceUpdate ? 1 : 0}`;
  if (download === reportedDownload) return;
  reportedDownload = download;
  onUpdateDownloaded(snapshot);
}

/** Takes over what the main process published, unless something newer is here already. */
export function applyMainSnapshot(snapshot: UpdateSnapshot) {
  const previous = useUpdateSnapshot.getState();
  if (snapshot.revision <= previous.revision) return;
  useUpdateSnapshot.setState(snapshot, true);
  if (snapshot.status === 'downloaded' && previous.status !== 'downloaded') notifyUpdateDownloaded(snapshot);
}

/** Follows the main process's updater, once per window. */
export function configureTarvikDesktopUpdater(onDownloaded: DownloadedHandler) {
  onUpdateDownloaded = onDownloaded;
  const api = getElectronAPI();
  if (subscribed || !api) return;
  subscribed = true;
  api.onUpdateStateChanged(applyMainSnapshot);
  // Later snapshots come anyway.
  api.getUpdateState().then(applyMainSnapshot, () => {});
}

const failLocally = (errorMessage: string) => useUpdateSnapshot.setState({ errorMessage });

/** Never fails: what went wrong is part of the answer. */
export async function checkUpdate(): Promise<UpdateCheckResult> {
  const api = getElectronAPI();
  const message = api ? '检查更新失败' : '当前环境不支持更新功能';
  try {
    if (api) return await api.checkUpdate();
  } catch {
    // Answered below.
  }
  failLocally(message);
  return { status: 'error', message };
}

async function startDownload() {
  try {
    await getElectronAPI()?.startDownload();
  } catch {
    // Of a download that has failed the main process has told the reason by now.
    if (useUpdateSnapshot.getState().status === 'error') return;
    useUpdateSnapshot.setState({ status: 'error', errorMessage: '更新下载失败，请重试。' });
  }
}

/** Saving what is unsaved may take a while, in which the user may have thought better of it. */
async function installNow(isStillWanted: () => boolean) {
  await finishSession();
  if (!isStillWanted()) return;
  try {
    const result = await getElectronAPI()?.installUpdate();
    if (result && !result.ok) failLocally(result.message);
  } catch {
    failLocally('更新安装失败，请重试。');
  }
}

export function useDesktopUpdater() {
  const { status, progress, versionInfo, errorMessage, inUpdateWindow } = useUpdateSnapshot();
  return {
    status,
    progress: progress.percent,
    versionInfo,
    errorMessage,
    inUpdateWindow,
    checkUpdate,
    startDownload,
    installNow,
  };
}
