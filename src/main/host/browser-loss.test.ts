/*
 * Checks when the loss of the browser leads to a restart and what the run then reports as its end.
 * A mock shell captures the listener, and calling it plays the loss.
 */
import { afterEach, expect, it, vi } from 'vitest';
import type { DesktopShell } from '@/desktop-shell';
import { followBrowserLoss } from './browser-loss';

afterEach(() => void vi.restoreAllMocks());

// An uptime of 60 seconds is just enough for a restart and 59 is not; the last two rows have the
// time but fail on one other condition each.
it.each([
  ['comes back and names the stops', { uptime: 60 }, { browserLost: { watchedStops: 2 } }],
  ['stays away when it would die again', { uptime: 59 }, {}],
  ['stays away where nobody would see it', { uptime: 60, display: false }, {}],
  ['stays away when the user has closed it', { uptime: 60, isQuitting: true }, {}],
])('an app without its browser %s', (_what, { uptime, display = true, isQuitting = false }: Case, end) => {
  vi.spyOn(process, 'uptime').mockReturnValue(uptime);
  const relaunch = vi.fn();
  // Replaced when followBrowserLoss subscribes, so calling it earlier would do nothing.
  let lose = () => {};
  const on = (_event: string, listener: () => void) => {
    lose = listener;
  };
  const shell = { app: { on, relaunch }, capabilities: { display } } as unknown as DesktopShell;
  const loss = followBrowserLoss({ shell, isQuitting: () => isQuitting, countWatchedStops: () => 2 });
  lose();
  expect(loss.describeEnd()).toEqual(end);
  expect(relaunch).toHaveBeenCalledTimes('browserLost' in end ? 1 : 0);
});

interface Case {
  readonly uptime: number;
  readonly display?: boolean;
  readonly isQuitting?: boolean;
}
