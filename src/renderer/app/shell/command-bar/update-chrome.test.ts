import { describe, expect, it } from 'vitest';
import type { UpdateStatus } from '@/bridge';
import { deriveDesktopUpdateChrome, updateButtonLabel } from './update-chrome';

const STATUSES: UpdateStatus[] = ['idle', 'available', 'downloading', 'downloaded', 'error'];

const shownIn = (
  versionInfo: { latestVersion: string; forceUpdate: boolean } | null,
  inUpdateWindow: boolean,
) =>
  STATUSES.filter((status) => deriveDesktopUpdateChrome({ status, versionInfo, inUpdateWindow }).hasUpdate);

describe('the update button', () => {
  const normal = { latestVersion: '1.4.2', forceUpdate: false };
  const forced = { latestVersion: '1.4.2', forceUpdate: true };

  it.each([
    ['no known version', null, false, []],
    ['an ordinary update', normal, false, ['available', 'downloading', 'downloaded', 'error']],
    ['a forced one during trading hours', forced, false, ['downloading', 'downloaded', 'error']],
    ['a forced one that may be installed', forced, true, []],
  ])('with %s', (_case, versionInfo, inUpdateWindow, shown) => {
    expect(shownIn(versionInfo, inUpdateWindow)).toEqual(shown);
  });

  it.each([
    ['available', 0, false, '更新版本'],
    ['downloading', 99.5, false, '正在下载 100%'],
    ['downloading', 130, true, '正在下载 100%'],
    ['downloaded', 100, false, '立即重启Quorvane'],
    ['downloaded', 100, true, '已准备更新，收盘后安装'],
    ['error', 40, false, '下载失败，重试'],
  ] as const)('reads, when %s at %d, forced %s: %s', (status, progress, force, label) => {
    expect(updateButtonLabel(status, progress, force)).toBe(label);
  });

  it('never asks to restart for a forced update', () => {
    const state = { status: 'downloaded', inUpdateWindow: false } as const;
    expect(deriveDesktopUpdateChrome({ ...state, versionInfo: normal }).shouldPromptRestart).toBe(true);
    expect(deriveDesktopUpdateChrome({ ...state, versionInfo: forced }).shouldPromptRestart).toBe(false);
  });
});
