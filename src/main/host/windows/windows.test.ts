import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { QuitCoordinator } from '../quit';
import { openSettingsStore } from '../storage/settings-store';
import { createFakeShell } from '../testing/fake-shell';
import { openExternalUrl } from './external-links';
import { createWindowHandlers } from './window-handlers';
import { createWindowManager } from './window-manager';
import { createWorkspaceTabWindows } from './workspace-tab-windows';

let folder: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'tarvik-windows-'));
  vi.useFakeTimers();
  for (const level of ['info', 'warn'] as const) vi.spyOn(console, level).mockReturnValue();
});
afterEach(() => {
  vi.useRealTimers();
  rmSync(folder, { recursive: true });
});

const settle = () => vi.advanceTimersByTimeAsync(0);

function start() {
  const { shell, windows, pointer } = createFakeShell();
  let quitting = false;
  const onPageEnded = vi.fn();
  const tabs = createWorkspaceTabWindows({
    shell,
    getMainWindow: () => manager.getAppWindow(),
    installWindowHandlers: () => {},
    isQuitting: () => quitting,
  });
  const manager = createWindowManager({
    shell,
    settings: openSettingsStore(folder, () => {}),
    onPageEnded,
    mayClose: () => quitting,
    onLoginPhase: tabs.closeAll,
    onClosed: tabs.closeAll,
  });
  return {
    manager,
    tabs,
    windows,
    pointer,
    onPageEnded,
    quit: () => {
      quitting = true;
    },
  };
}

async function startSignedIn() {
  const app = start();
  await app.manager.showAppWindow('/login');
  const main = app.windows[0]!;
  main.emit('readyToShow');
  await settle();
  await app.manager.prepareApp(main.shellWindow, 'test');
  main.navigate('/market');
  await app.manager.revealApp(main.shellWindow, 'test');
  return { ...app, main, win: main.shellWindow };
}

describe('the main window', () => {
  it('grows from the sign-in page into the app, unseen in between', async () => {
    const { manager, windows } = start();
    await manager.showAppWindow('/login');
    const main = windows[0]!;
    const win = main.shellWindow;
    main.emit('readyToShow');
    await settle();
    expect([manager.getPhase(), win.contentSize(), win.isVisible()]).toEqual([
      'login',
      { width: 740, height: 460 },
      true,
    ]);

    await manager.prepareApp(win, 'test');
    main.navigate('/login');
    await settle();
    expect([manager.getPhase(), win.bounds().width, win.opacity()]).toEqual(['preparing-app', 1651, 0]);

    await vi.advanceTimersByTimeAsync(4000);
    expect([manager.getPhase(), win.opacity()]).toEqual(['app', 1]);
  });

  it('comes back where it was left', async () => {
    const first = await startSignedIn();
    await first.win.setBounds({ x: 40, y: 50, width: 1300, height: 800 });
    await first.win.maximize();
    await vi.advanceTimersByTimeAsync(250);
    await first.win.minimize();
    await vi.advanceTimersByTimeAsync(250);
    const second = await startSignedIn();
    expect(second.win.bounds()).toEqual({ x: 40, y: 50, width: 1300, height: 800 });
    expect(second.win.isMaximized()).toBe(true);
  });

  it('returns to the sign-in page with its page, and takes the other windows along', async () => {
    const { manager, tabs, main, win, windows } = await startSignedIn();
    await tabs.handlers.detachWorkspaceTab(win, { tabId: 't1', tabName: 'A', placement: 'beside' });
    main.navigate('/login');
    await settle();
    expect([manager.getPhase(), win.contentSize().width]).toEqual(['login', 740]);
    expect(windows[1]!.shellWindow.isDestroyed()).toBe(true);
  });

  it('stays with the sign-in page when the way into the app is given up at once', async () => {
    const { manager, windows } = start();
    await manager.showAppWindow('/login');
    const win = windows[0]!.shellWindow;
    await Promise.all([manager.prepareApp(win, 'test'), manager.enterLogin(win)]);
    expect([manager.getPhase(), win.contentSize().width, win.opacity()]).toEqual(['login', 740, 1]);
  });

  it('lets go of what a page asked for when the page is loaded anew', async () => {
    const { main, win, onPageEnded } = await startSignedIn();
    main.emit('pageStarted');
    expect(onPageEnded.mock.calls).toEqual([[win.id]]);
  });

  it('has a page that runs once that says so, and not when it is loaded', async () => {
    const { manager, tabs, windows } = start();
    const onPageRuns = vi.fn();
    const handlers = createWindowHandlers(manager, tabs, {} as QuitCoordinator, () => {}, onPageRuns);
    await manager.showAppWindow('/login');
    windows[0]!.emit('readyToShow');
    await settle();
    expect(onPageRuns).not.toHaveBeenCalled();
    handlers.notifyRendererReady(windows[0]!.shellWindow);
    expect(onPageRuns).toHaveBeenCalledOnce();
  });

  it('never closes by itself', async () => {
    const { win, quit } = await startSignedIn();
    win.close();
    expect(win.isDestroyed()).toBe(false);
    quit();
    win.close();
    expect(win.isDestroyed()).toBe(true);
  });
});

describe('detached workspace tabs', () => {
  const tab = (tabId: string, placement: 'cursor' | 'beside' = 'cursor') => ({
    tabId,
    tabName: 'A',
    placement,
  });

  it('open at the pointer, three at most, one for each tab', async () => {
    const { tabs, win, windows, pointer, main } = await startSignedIn();
    pointer.x = 1900;
    pointer.y = 300;
    const { detachWorkspaceTab, listDetachedWorkspaceTabs } = tabs.handlers;
    for (const id of ['a', 'b', 'c', 'a']) {
      await expect(detachWorkspaceTab(win, tab(id))).resolves.toEqual({ ok: true });
    }
    await expect(detachWorkspaceTab(win, tab('d'))).resolves.toEqual({ ok: false, reason: 'window_limit' });
    expect(listDetachedWorkspaceTabs(win)).toEqual(['a', 'b', 'c']);
    expect(windows[1]!.shellWindow.bounds()).toMatchObject({ x: 1920 - 1651, y: 1040 - 874 });
    expect(main.sent.filter(([channel]) => channel === 'workspace:tab-detached')).toHaveLength(3);
  });

  it('hand their tab back when they close', async () => {
    const { tabs, win, windows, main } = await startSignedIn();
    await tabs.handlers.detachWorkspaceTab(win, tab('a'));
    const detached = windows[1]!;
    detached.shellWindow.close();
    expect(detached.shellWindow.isDestroyed()).toBe(false);
    expect(detached.sent).toEqual([['workspace:detached-close-requested', undefined]]);

    await tabs.handlers.confirmDetachedWorkspaceClose(win, { tabId: 'a', tab: 'forged' });
    expect(detached.shellWindow.isDestroyed()).toBe(false);
    await tabs.handlers.confirmDetachedWorkspaceClose(detached.shellWindow, {
      tabId: 'a',
      tab: { widgets: 2 },
    });
    expect(detached.shellWindow.isDestroyed()).toBe(true);
    expect(main.sent.at(-1)).toEqual(['workspace:tab-reattached', { tabId: 'a', tab: { widgets: 2 } }]);
  });
});

it.each([
  ['https://quorvane.example/help', true],
  ['mailto:help@quorvane.example', true],
  ['mailto:help@quorvane.example?attach=/home/me/.ssh/id_rsa', false],
  ['file:///etc/passwd', false],
])('hands %s to the system: %s', async (address, isOpened) => {
  const openExternal = vi.fn(async () => {});
  expect(await openExternalUrl({ openExternal }, address)).toBe(isOpened);
  expect(openExternal).toHaveBeenCalledTimes(isOpened ? 1 : 0);
});
