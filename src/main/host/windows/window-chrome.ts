import type { Rect, ShellWindow } from '@/desktop-shell';
import { writeMainLog } from '../log/main-log';
import { appWindowMinimumSize, loginWindowSize, sameSize } from './app-bounds';

export const initialWindowBackgroundColor = '#0c1220';
export const appTransitionWindowBackgroundColor = '#000000';

export interface AppPlacement {
  readonly bounds: Rect;
  readonly maximized: boolean;
}

/** Gives the main window the shape of a phase: one change runs after the other, and the last one wins. */
export function createWindowChrome(placeApp: (win: ShellWindow) => AppPlacement) {
  let work: Promise<void> = Promise.resolve();

  function apply(win: ShellWindow, change: (win: ShellWindow) => Promise<void>): Promise<void> {
    work = work
      .then(() => (win.isDestroyed() ? undefined : change(win)))
      .catch((error: unknown) => writeMainLog('warn', 'Failed to change the window for its phase', error));
    return work;
  }

  return {
    applyLogin: (win: ShellWindow): Promise<void> => apply(win, applyLoginWindowChrome),
    applyApp: (win: ShellWindow): Promise<void> =>
      apply(win, (current) => applyAppWindowChrome(current, placeApp(current))),
    /** Completes when no change is under way. */
    settled: (): Promise<void> => work,
  };
}

async function applyLoginWindowChrome(win: ShellWindow): Promise<void> {
  await win.setBackgroundColor(initialWindowBackgroundColor);
  await leaveLargeStates(win);
  await win.setLimits({
    resizable: true,
    maximizable: true,
    maximumSize: null,
    minimumSize: loginWindowSize,
  });
  await win.setContentSize(loginWindowSize);
  if (win.isMaximized()) {
    await win.restore();
    await win.setContentSize(loginWindowSize);
  }
  await win.center();
  await win.setLimits({ resizable: false, maximizable: false });
}

async function applyAppWindowChrome(win: ShellWindow, { bounds, maximized }: AppPlacement): Promise<void> {
  await win.setBackgroundColor(appTransitionWindowBackgroundColor);
  await leaveLargeStates(win);
  await win.setLimits({
    resizable: true,
    maximizable: true,
    minimumSize: {
      width: Math.min(appWindowMinimumSize.width, bounds.width),
      height: Math.min(appWindowMinimumSize.height, bounds.height),
    },
  });
  if (!sameBounds(win.bounds(), bounds)) await win.setBounds(bounds);
  if (maximized) await win.maximize();
}

async function leaveLargeStates(win: ShellWindow): Promise<void> {
  if (win.isFullScreen()) await win.setFullScreen(false);
  if (win.isMaximized()) await win.restore();
}

function sameBounds(a: Rect, b: Rect): boolean {
  return a.x === b.x && a.y === b.y && sameSize(a, b);
}
