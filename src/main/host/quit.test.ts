import { beforeEach, describe, expect, it, vi } from 'vitest';
import type { AppEvents, DesktopShell, ShellWindow } from '@/desktop-shell';
import { coordinateQuit } from './quit';

let now = 0;
let needsNoQuestion = false;
let requestQuit: (urgent?: boolean) => void;
const page = vi.fn();
const shutDown = vi.fn(async () => {});
const exit = vi.fn(async () => {});
const relaunch = vi.fn();
const showMessageBox = vi.fn(async () => 1);
let mainWindow: ShellWindow | null;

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
    getAppWindow: () => mainWindow,
    bringAppWindowToFront: async () => {},
    needsNoQuestion: () => needsNoQuestion,
    shutDown,
    now: () => now,
  });
}

beforeEach(() => {
  vi.clearAllMocks();
  now = 0;
  needsNoQuestion = false;
  mainWindow = { isDestroyed: () => false, send: page } as unknown as ShellWindow;
});

describe('quitting', () => {
  it('asks the main window once and goes down when it agrees', async () => {
    const quit = start();
    requestQuit();
    requestQuit();
    expect(page).toHaveBeenCalledTimes(1);
    expect(shutDown).not.toHaveBeenCalled();
    quit.confirmQuit();
    requestQuit();
    await vi.waitFor(() => expect(exit).toHaveBeenCalledWith(0));
    expect(shutDown).toHaveBeenCalledTimes(1);
  });

  it('asks again after a refusal and after the page was loaded anew', () => {
    const quit = start();
    requestQuit();
    quit.cancelQuit();
    requestQuit();
    quit.forgetQuestion();
    requestQuit();
    expect(page).toHaveBeenCalledTimes(3);
  });

  it.each([
    { when: 'there is nothing to lose', nothingToLose: true },
    { when: 'the main window is gone', windowGone: true },
    { when: 'the system is shutting down', urgent: true },
  ])('does not ask when $when', ({ nothingToLose = false, windowGone = false, urgent = false }) => {
    needsNoQuestion = nothingToLose;
    if (windowGone) mainWindow = null;
    start();
    requestQuit(urgent);
    expect(page).not.toHaveBeenCalled();
    expect(shutDown).toHaveBeenCalledTimes(1);
  });

  it('asks by itself when the page does not answer', async () => {
    start();
    requestQuit();
    now += 5000;
    showMessageBox.mockResolvedValueOnce(0);
    requestQuit();
    await vi.waitFor(() => expect(exit).toHaveBeenCalledWith(0));
  });

  it('starts the app again without a question, but not once the user has closed it', () => {
    const quit = start();
    quit.restartApp();
    expect([relaunch, shutDown, page].map((told) => told.mock.calls.length)).toEqual([1, 1, 0]);
    quit.restartApp();
    expect(relaunch).toHaveBeenCalledTimes(1);
  });

  it('ends the app even when the shut-down fails', async () => {
    needsNoQuestion = true;
    shutDown.mockRejectedValueOnce(new Error('stuck'));
    start();
    requestQuit();
    await vi.waitFor(() => expect(exit).toHaveBeenCalledWith(0));
  });
});
