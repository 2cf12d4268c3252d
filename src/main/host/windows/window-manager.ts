import type { DesktopShell, ShellWindow } from '@/desktop-shell';
import { writeMainLog } from '../log/main-log';
import type { SettingsStore } from '../storage/settings-store';
import { appWindowMinimumSize, appWindowSize, loginWindowSize, sameSize } from './app-bounds';
import { createAppPlacement } from './app-placement';
import { bringToFront } from './bring-to-front';
import { getRendererHashRoute, installRendererWindowHandlers, loadRendererRoute } from './renderer-window';
import {
  appTransitionWindowBackgroundColor,
  createWindowChrome,
  initialWindowBackgroundColor,
} from './window-chrome';
import { getWindowSnapshot } from './window-snapshot';

/** "preparing-app" has the size of the app but is not to be seen until the page's transition is ready. */
export type WindowPhase = 'login' | 'preparing-app' | 'app';

const windowShowFallbackDelayMs = 3000;
const revealFallbackDelayMs = 4000;

export const isLoginWindowRoute = (route: string): boolean => route.split('?')[0] === '/login';

const routeOf = (win: ShellWindow) => getRendererHashRoute(win.url());

export type WindowManager = ReturnType<typeof createWindowManager>;

export interface WindowManagerOptions {
  readonly shell: DesktopShell;
  readonly settings: SettingsStore;
  readonly onPageEnded: (windowId: number) => void;
  /** True once the app may go down without asking its window. */
  readonly mayClose: () => boolean;
  /** The session's other windows end with the session. */
  readonly onLoginPhase: () => void;
  readonly onClosed: () => void;
}

/** Keeps the one main window, which first shows the sign-in page and then becomes the application. */
export function createWindowManager(options: WindowManagerOptions) {
  const { shell } = options;
  const placement = createAppPlacement(shell, options.settings);
  const chrome = createWindowChrome(placement.place);
  let appWindow: ShellWindow | null = null;
  let phase: WindowPhase = 'login';
  let revealFallbackTimer: NodeJS.Timeout | undefined;

  function logPhase(message: string, win: ShellWindow, source: string): void {
    writeMainLog('info', message, { source, phase, route: routeOf(win), ...getWindowSnapshot(win) });
  }

  async function showAppWindow(route: string): Promise<void> {
    if (appWindow) {
      void loadRendererRoute(shell, appWindow, route);
      if (isLoginWindowRoute(route)) await enterLogin(appWindow);
      else await bringToFront(appWindow);
      return;
    }
    void loadRendererRoute(shell, createAppWindow(isLoginWindowRoute(route)), route);
  }

  function createAppWindow(login: boolean): ShellWindow {
    const win = shell.windows.create({
      title: shell.app.name,
      contentSize: login ? loginWindowSize : appWindowSize,
      backgroundColor: login ? initialWindowBackgroundColor : appTransitionWindowBackgroundColor,
      frame: false,
      limits: {
        resizable: !login,
        maximizable: !login,
        minimumSize: login ? loginWindowSize : appWindowMinimumSize,
      },
    });
    appWindow = win;
    phase = login ? 'login' : 'app';
    installRendererWindowHandlers(shell, win, options.onPageEnded);
    placement.follow(win, () => phase === 'app');
    win.on('closeRequested', (request) => {
      if (options.mayClose()) return;
      shell.app.requestQuit();
      // Where nobody has to be asked the shut-down has begun: a crashed window that is held then opens anew.
      if (!options.mayClose()) request.hold();
    });
    win.on('closed', () => {
      appWindow = null;
      options.onClosed();
    });
    win.on('pageLoaded', () => void followRoute(win));
    win.on('navigatedInPage', () => void followRoute(win));
    showWhenReady(win);
    if (login) void chrome.applyLogin(win);
    else {
      void win.setOpacity(0);
      void chrome.applyApp(win);
    }
    return win;
  }

  function showWhenReady(win: ShellWindow): void {
    win.once('readyToShow', () => void showWindowForCurrentPhase(win, 'ready-to-show'));
    setTimeout(() => {
      if (win.isDestroyed() || win.isVisible()) return;
      writeMainLog('warn', 'Window ready-to-show did not fire; showing window fallback', undefined, {
        echoConsole: false,
      });
      void showWindowForCurrentPhase(win, 'show-fallback');
    }, windowShowFallbackDelayMs).unref();
  }

  /** Also for windows beside the main one, which have no phase. */
  async function showWindowForCurrentPhase(win: ShellWindow, source: string): Promise<void> {
    if (win === appWindow && phase === 'preparing-app') {
      if (!win.isVisible()) await win.show();
      return;
    }
    if (win === appWindow && isLoginWindowRoute(routeOf(win))) return enterLogin(win);
    await chrome.settled();
    await win.setOpacity(1);
    await bringToFront(win);
    if (win === appWindow && phase === 'app') logPhase('Window shown for app phase', win, source);
  }

  async function enterLogin(win: ShellWindow): Promise<void> {
    if (win !== appWindow) return;
    phase = 'login';
    options.onLoginPhase();
    await chrome.applyLogin(win);
    if (phase !== 'login') return;
    await win.setOpacity(1);
    await bringToFront(win);
  }

  async function prepareApp(win: ShellWindow, source: string): Promise<void> {
    if (win !== appWindow) return;
    phase = 'preparing-app';
    clearTimeout(revealFallbackTimer);
    revealFallbackTimer = setTimeout(() => {
      if (win.isDestroyed() || phase !== 'preparing-app') return;
      writeMainLog('warn', 'App window reveal fallback after deferred transition');
      void revealApp(win, 'reveal-fallback');
    }, revealFallbackDelayMs);
    await win.setOpacity(0);
    if (phase !== 'preparing-app') return;
    await chrome.applyApp(win);
    logPhase('Window prepared as app (pending reveal)', win, source);
  }

  async function revealApp(win: ShellWindow, source: string): Promise<void> {
    if (win !== appWindow) return;
    clearTimeout(revealFallbackTimer);
    phase = 'app';
    await chrome.settled();
    if (phase === 'app' && needsAppBounds(win)) await chrome.applyApp(win);
    if (phase !== 'app') return;
    await win.setOpacity(1);
    await bringToFront(win);
    logPhase('Window revealed as app', win, source);
  }

  /** Keeps the phase in line with the route, whichever way the page got there. */
  async function followRoute(win: ShellWindow): Promise<void> {
    await chrome.settled();
    if (win.isDestroyed()) return;
    const route = routeOf(win);
    if (isLoginWindowRoute(route)) {
      const isSettled = phase === 'preparing-app' || (phase === 'login' && hasLoginChrome(win));
      if (!isSettled) await enterLogin(win);
    } else if (phase === 'app' && route !== '' && needsAppBounds(win)) {
      await chrome.applyApp(win);
      logPhase('Repaired app window bounds from route policy', win, 'route-phase-policy');
    }
  }

  return {
    showAppWindow,
    showWindowForCurrentPhase,
    enterLogin,
    prepareApp,
    revealApp,
    getAppWindow: (): ShellWindow | null => appWindow,
    getPhase: (): WindowPhase => phase,
    getRoute: (): string => (appWindow ? routeOf(appWindow) : ''),
    async bringAppWindowToFront(): Promise<void> {
      if (appWindow) await bringToFront(appWindow);
    },
    /** At the end of the run: saves what has not been saved yet. */
    flushAppWindowSettings(): void {
      clearTimeout(revealFallbackTimer);
      if (appWindow && phase === 'app') placement.save(appWindow);
    },
  };
}

function hasLoginChrome(win: ShellWindow): boolean {
  return !win.isMaximized() && !win.isFullScreen() && sameSize(win.contentSize(), loginWindowSize);
}

/** True for a window that still has the size of the sign-in page. */
function needsAppBounds(win: ShellWindow): boolean {
  const { width, height } = win.contentSize();
  return width <= loginWindowSize.width && height <= loginWindowSize.height;
}
