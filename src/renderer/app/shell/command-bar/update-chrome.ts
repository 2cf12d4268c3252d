import type { UpdateStatus, UpdateVersionInfo } from '@/bridge';

interface UpdateState {
  status: UpdateStatus;
  versionInfo: UpdateVersionInfo | null;
  inUpdateWindow: boolean;
}

export interface UpdateChrome {
  forceUpdate: boolean;
  /** A forced update is on its way or ready, but may only be installed outside trading hours. */
  waitingForUpdateWindow: boolean;
  hasUpdate: boolean;
  shouldPromptRestart: boolean;
}

/** What the command bar shows of an update. */
export function deriveDesktopUpdateChrome({
  status,
  versionInfo,
  inUpdateWindow,
}: UpdateState): UpdateChrome {
  const forceUpdate = versionInfo?.forceUpdate === true;
  const underWay = status === 'downloading' || status === 'downloaded' || status === 'error';
  const waitingForUpdateWindow = forceUpdate && !inUpdateWindow && underWay;
  return {
    forceUpdate,
    waitingForUpdateWindow,
    hasUpdate:
      versionInfo !== null &&
      (!forceUpdate || waitingForUpdateWindow) &&
      (underWay || status === 'available'),
    shouldPromptRestart: status === 'downloaded' && !forceUpdate,
  };
}

/** The update button's label; progress counts in whole percents up to 100. */
export function updateButtonLabel(status: UpdateStatus, progress: number, forceUpdate: boolean): string {
  if (status === 'downloading') return `正在下载 ${Math.min(100, Math.round(progress))}%`;
  if (status === 'downloaded') return forceUpdate ? '已准备更新，收盘后安装' : '立即重启Quorvane';
  return status === 'error' ? '下载失败，重试' : '更新版本';
}
