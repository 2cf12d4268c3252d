import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { UpdateSnapshot } from '@/bridge';
import type { UpdateCheck, UpdateEvents, UpdateService } from '@/desktop-shell';
import { shanghaiTime } from '@/shared-core/clock';
import { isUpdateWindow, msUntilUpdateWindowChange } from './update-window';
import { createDesktopUpdater } from './updater';
import { isPendingUpdateInstalled } from './updater-cache';

/** December 2026: the 21st is a Monday. */
const at = (day: number, hour: number, minute = 0) => shanghaiTime(2026, 12, day, hour, minute);

describe('the update window', () => {
  it.each([
    ['Sunday noon', at(20, 12), true],
    ['Saturday, night session running', at(26, 1), false],
    ['Saturday noon', at(26, 12), true],
    ['Monday morning session', at(21, 9, 30), false],
    ['Monday midday break', at(21, 12), false],
    ['Monday between the sessions', at(21, 17), true],
    ['the call auction of the morning', at(21, 8, 55), false],
    ['the call auction of the night', at(21, 20, 55), false],
    ['Monday night session', at(21, 22), false],
  ])('%s', (_, now, open) => expect(isUpdateWindow(now)).toBe(open));

  it('knows when it changes next', () => {
    expect(msUntilUpdateWindowChange(at(20, 12))).toBe(3_600_000);
    const beforeNight = at(21, 20, 30);
    const change = beforeNight + msUntilUpdateWindowChange(beforeNight);
    expect([isUpdateWindow(change - 60_000), isUpdateWindow(change)]).toEqual([true, false]);
  });
});

describe('updater', () => {
  const handlers: Partial<{ [K in keyof UpdateEvents]: (...args: UpdateEvents[K]) => void }> = {};
  const service = {
    check: vi.fn<() => Promise<UpdateCheck>>(),
    download: vi.fn(async () => handlers.downloaded?.({ version: '2.0.0' })),
    quitAndInstall: vi.fn(),
    setLogger: () => {},
    cacheDir: '/nowhere',
    pendingDir: '/nowhere',
    on: (event: keyof UpdateEvents, handler: never) => {
      handlers[event] = handler;
      return () => {};
    },
  };
  const published: UpdateSnapshot[] = [];
  const onFailure = vi.fn();
  const watchesStops = vi.fn(() => false);
  const create = () =>
    createDesktopUpdater({
      service: service as unknown as UpdateService,
      currentVersion: '1.0.0',
      log: () => {},
      publish: (snapshot) => published.push(snapshot),
      onFailure,
      watchesStops,
    });

  beforeEach(() => {
    vi.clearAllMocks();
    published.length = 0;
    vi.useFakeTimers({ now: at(21, 14, 30) });
  });
  afterEach(() => vi.useRealTimers());

  const release = (forceUpdate?: unknown): UpdateCheck => ({
    available: true,
    release: { version: '2.0.0', releaseNotes: ['a', 'b'], forceUpdate },
  });

  it('fetches a forced release at once and installs it when trading is over', async () => {
    service.check.mockResolvedValue(release(true));
    const updater = create();
    const found = { status: 'available', latestVersion: '2.0.0', forceUpdate: true };
    await expect(updater.checkForUpdates()).resolves.toEqual(found);
    await vi.waitFor(() => expect(updater.getUpdateSnapshot().status).toBe('downloaded'));
    expect(service.quitAndInstall).not.toHaveBeenCalled();

    while (!isUpdateWindow()) await vi.advanceTimersByTimeAsync(60_000);
    expect(service.quitAndInstall).toHaveBeenCalledTimes(1);
    expect(updater.isUpdateInstallInProgress()).toBe(true);
    expect(Date.now()).toBeLessThan(at(21, 16));
    const revisions = published.map((snapshot) => snapshot.revision);
    expect(revisions).toEqual(revisions.map((_, index) => index + 1));
  });

  it('leaves a forced release to the user while stop orders wait, also once they are gone', async () => {
    service.check.mockResolvedValue(release(true));
    watchesStops.mockReturnValueOnce(true);
    const updater = create();
    await updater.checkForUpdates();
    await vi.advanceTimersByTimeAsync(3 * 3_600_000);
    await updater.checkForUpdates();
    expect(service.quitAndInstall).not.toHaveBeenCalled();
    const { status, versionInfo } = updater.getUpdateSnapshot();
    expect([status, versionInfo?.forceUpdate]).toEqual(['downloaded', false]);
    expect(published.at(-1)?.versionInfo).toEqual(versionInfo);
    expect(updater.installUpdate()).toEqual({ ok: true, willQuit: true });
  });

  it.each([
    [new TypeError('fetch failed', { cause: new Error('getaddrinfo ENOTFOUND') }), '网络请求失败'],
    [new DOMException('The operation was aborted due to timeout', 'TimeoutError'), '请求超时'],
  ])('says in the user’s language that the network is gone: %s', async (failure, message) => {
    service.check.mockRejectedValue(failure);
    await expect(create().checkForUpdates()).resolves.toEqual({ status: 'error', message });
  });

  it('leaves any other release to the user', async () => {
    service.check.mockResolvedValue(release('true'));
    const updater = create();
    const [first] = await Promise.all([updater.checkForUpdates(), updater.checkForUpdates()]);
    expect(first).toMatchObject({ forceUpdate: false });
    expect(service.check).toHaveBeenCalledTimes(1);
    expect(service.download).not.toHaveBeenCalled();
    expect(updater.installUpdate()).toEqual({ ok: false, message: 'No downloaded update available' });
    await updater.downloadUpdate();
    vi.setSystemTime(at(26, 12));
    await expect(updater.checkForUpdates()).resolves.toMatchObject({ status: 'available' });
    expect(service.check).toHaveBeenCalledTimes(1);
    expect(service.quitAndInstall).not.toHaveBeenCalled();
    for (const _window of ['main', 'detached']) {
      expect(updater.installUpdate()).toEqual({ ok: true, willQuit: true });
    }
    expect(service.quitAndInstall).toHaveBeenCalledTimes(1);
  });

  it('reports a failed download and can be asked again', async () => {
    service.check.mockResolvedValue(release());
    service.download.mockImplementationOnce(async () => {
      handlers.error?.(new Error('broken pipe'));
      throw new Error('broken pipe');
    });
    const updater = create();
    await updater.checkForUpdates();
    await expect(updater.downloadUpdate()).rejects.toThrow('broken pipe');
    expect(updater.getUpdateSnapshot()).toMatchObject({ status: 'error', errorMessage: 'broken pipe' });
    expect(onFailure).toHaveBeenCalledWith(expect.objectContaining({ version: '2.0.0', phase: 'download' }));
    await updater.downloadUpdate();
    expect(updater.getUpdateSnapshot().status).toBe('downloaded');
  });
});

it.each([
  ['setup-1.4.2.exe', '1.4.10', true],
  ['setup-1.4.2.exe', '1.4.2', true],
  ['setup-1.4.2.exe', '1.4.1', false],
  ['setup.exe', '1.4.1', false],
])('%s is installed in %s: %s', (fileName, current, installed) => {
  expect(isPendingUpdateInstalled(fileName, current)).toBe(installed);
});
