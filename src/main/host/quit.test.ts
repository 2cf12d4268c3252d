import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { AppEvents, DesktopShell } from '@/desktop-shell';
import { coordinateQuit } from './quit';
import { createFakeShell } from './testing/fake-shell';
import { installRendererWindowHandlers } from './windows/renderer-window';

const state = { needsNoQuestion: false, isTrading: false, hasNeverRun: false };
let requestQuit: (urgent?: boolean) => void;
const shutDown = vi.fn(async () => {});
const exit = vi.fn(async () => {});
const relaunch = vi.fn();
const showMessageBox = vi.fn(async (_box: { detail?: string }) => 1);
const bringToFront = vi.fn(async () => {});
let mainWindow: ReturnType<typeof createFakeShell>['windows'][number];
let isWindowGone: boolean;

const timesAsked = () => mainWindow.sent.length;
const crash = () => mainWindow.emit('pageGone', { reason: 'crashed', exitCode: -1 });

function start() {
  let listener: (...args: AppEvents['quitRequested']) => void;
  requestQuit = (urgent = false) => listener({ urgent, hold: () => {} });
  const app = {
    name: 'App',
    on: (_: string, heard: typeof listener) => (listener = heard),
    requestQuit,
    exit,
    relaunch,
  };
  return coordinateQuit({
    shell: { app, dialogs: { showMessageBox } } as unknown as DesktopShell,
    getAppWindow: () => (isWindowGone ? null : mainWindow.shellWindow),
    bringAppWindowToFront: bringToFront,
    needsNoQuestion: () => state.needsNoQuestion,
    isTrading: () => state.isTrading,
    countWatchedStops: () => 2,
    hasNeverRun: () => state.hasNeverRun,
    shutDown,
  });
}

beforeEach(() => {
  vi.clearAllMocks();
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockReturnValue();
  Object.assign(state, { needsNoQuestion: false, isTrading: false, hasNeverRun: false });
  isWindowGone = false;
  const { shell, windows } = createFakeShell();
  installRendererWindowHandlers(shell, shell.windows.create({}), () => {});
  mainWindow = windows[0]!;
});
afterEach(() => void vi.useRealTimers());

describe('quitting', () => {
  it('asks the main window at every request, and goes down when it agrees', async () => {
    const quit = start();
    for (let times = 0; times < 2; times += 1) {
      requestQuit();
      quit.noteQuestion();
      await vi.advanceTimersByTimeAsync(10_000);
    }
    expect([timesAsked(), bringToFront.mock.calls.length]).toEqual([2, 2]);
    expect([shutDown, showMessageBox].map((told) => told.mock.calls.length)).toEqual([0, 0]);
    quit.confirmQuit();
    requestQuit();
    await vi.waitFor(() => expect(exit).toHaveBeenCalledWith(0));
    expect(shutDown).toHaveBeenCalledTimes(1);
  });

  it.each([
    { when: 'there is nothing to lose', nothingToLose: true },
    { when: 'the main window is gone', windowGone: true },
    { when: 'the system is shutting down', urgent: true },
    { when: 'the main window has crashed and nobody trades', crashed: true },
  ])('does not ask when $when', ({ nothingToLose, windowGone, urgent, crashed }) => {
    state.needsNoQuestion = nothingToLose ?? false;
    if (crashed) crash();
    isWindowGone = windowGone ?? false;
    start();
    requestQuit(urgent);
    expect(timesAsked()).toBe(0);
    expect(shutDown).toHaveBeenCalledTimes(1);
  });

  it.each(['does not show its question', 'has crashed while somebody trades'])(
    'asks by itself, and names the stops, when the page %s',
    async (why) => {
      start();
      state.isTrading = true;
      if (why.startsWith('has crashed')) crash();
      requestQuit();
      requestQuit();
      await vi.advanceTimersByTimeAsync(3000);
      expect(showMessageBox).toHaveBeenCalledTimes(1);
      expect(showMessageBox.mock.calls[0]![0].detail).toContain('2 个等待中的条件单');
      expect(shutDown).not.toHaveBeenCalled();
      showMessageBox.mockResolvedValueOnce(0);
      requestQuit();
      await vi.advanceTimersByTimeAsync(3000);
      expect(shutDown).toHaveBeenCalledTimes(1);
    },
  );

  it.each([
    { when: 'the user has waited for its page in vain', status: 1 },
    { when: 'he has not waited', uptime: 20, status: 0 },
    { when: 'the system ends it', urgent: true, status: 0 },
    { when: 'its page has run', hasNeverRun: false, status: 0 },
  ])('ends a new version with status $status when $when', async ({ status, ...how }) => {
    const { hasNeverRun = true, uptime = 21, urgent = false } = how;
    Object.assign(state, { needsNoQuestion: true, hasNeverRun });
    vi.spyOn(process, 'uptime').mockReturnValue(uptime);
    start();
    requestQuit(urgent);
    await vi.waitFor(() => expect(exit).toHaveBeenCalledWith(status));
  });

  it('starts the app again without a question, but not once the user has closed it', () => {
    const quit = start();
    quit.restartApp();
    expect([relaunch, shutDown].map((told) => told.mock.calls.length)).toEqual([1, 1]);
    expect(timesAsked()).toBe(0);
    quit.restartApp();
    expect(relaunch).toHaveBeenCalledTimes(1);
  });

  it('ends the app even when the shut-down fails', async () => {
    state.needsNoQuestion = true;
    shutDown.mockRejectedValueOnce(new Error('stuck'));
    start();
    requestQuit();
    await vi.waitFor(() => expect(exit).toHaveBeenCalledWith(0));
  });
});
