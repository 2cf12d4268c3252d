import type { DesktopShell, Rect, ShellWindow, Size } from '@/desktop-shell';
import { writeMainLog } from '../log';
import type { SettingsStore } from '../storage/settings-store';
import {
  appWindowMinimumSize,
  appWindowSize,
  getAdaptiveAppWindowBounds,
  isUsableWindowBounds,
  loginWindowSize,
  sameSize,
} from './app-bounds';
import { bringToFront } from './bring-to-front';
import { getRendererHashRoute, installRendererWindowHandlers, loadRendererRoute } from './renderer-window';

/** "preparing-app" has the size of the app but is not to be seen until the page's transition is ready. */
export type WindowPhase = 'boot' | 'login' | 'preparing-app' | 'app';

export const initialWindowBackgroundColor = '#0c1220';
const appTransitionWindowBackgroundColor = '#000000';

const windowShowFallbackDelayMs = 3000;
const revealFallbackDelayMs = 4000;
const saveDelayMs = 250;

export const isLoginWindowRoute = (route: string): boolean => route.split('?')[0] === '/login';

export type WindowManager = ReturnType<typeof createWindowManager>;

export interface WindowManagerOptions {
  readonly shell: DesktopShell;
  readonly settings: SettingsStore;
  readonly onPageEnded: (windowId: number) => void;
  /** True once the app may go down without asking its window. */
  readonly mayClose: () => boolean;
  /** The session's windows end with the session. */
  readonly onLoginPhase: () => void;
  readonly onClosed: () => void;
  readonly onPageLoaded: () => void;
}

/** Keeps the one main window, which first shows the sign-in page and then becomes the application. */
export function createWindowManager(options: WindowManagerOptions) {
  const { shell, settings } = options;
  let appWindow: ShellWindow | null = null;
  let phase: WindowPhase = 'boot';
  let revealFallbackTimer: NodeJS.Timeout | undefined;
  let saveTimer: NodeJS.Timeout | undefined;
  /** Chrome changes take several steps: one runs after the other, and the last one wins. */
  let chromeWork: Promise<void> = Promise.resolve();

  const getAppWindow = () => (appWindow?.isDestroyed() ? null : appWindow);
  const routeOf = (win: ShellWindow) => getRendererHashRoute(win.url());
  const workAreas = () => shell.screen.displays().map((display) => display.workArea);

  function logPhase(level: 'info' | 'warn', message: string, win: ShellWindow, source: string): void {
    writeMainLog(level, message, { source, phase, route: routeOf(win), ...getWindowSnapshot(win) });
  }

  function applyChrome(win: ShellWindow, change: (win: ShellWindow) => Promise<void>): Promise<void> {
    chromeWork = chromeWork
      .then(() => (win.isDestroyed() ? undefined : change(win)))
      .catch((error: unknown) => writeMainLog('warn', 'Failed to change the window for its phase', error));
    return chromeWork;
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

  async function applyAppWindowChrome(win: ShellWindow): Promise<void> {
    const saved = savedWindow();
    const bounds =
      saved.bounds ?? getAdaptiveAppWindowBounds(shell.screen.displayMatching(win.bounds()).workArea);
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
    if (saved.maximized) await win.maximize();
  }

  function savedWindow(): { bounds: Rect | null; maximized: boolean } {
    const saved = settings.readWindowSettings() as { bounds?: unknown; maximized?: unknown } | undefined;
    return {
      bounds: isUsableWindowBounds(saved?.bounds, workAreas()) ? saved.bounds : null,
      maximized: saved?.maximized === true,
    };
  }

  async function showAppWindow(route: string): Promise<void> {
    const existing = getAppWindow();
    if (existing) {
      void loadRendererRoute(shell, existing, route);
      if (isLoginWindowRoute(route)) await enterLogin(existing);
      else await bringToFront(existing);
      return;
    }
    const win = createAppWindow(route);
    void loadRendererRoute(shell, win, route);
  }

  function createAppWindow(route: string): ShellWindow {
    const login = isLoginWindowRoute(route);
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
    installSettingsPersistence(win);
    installRoutePhasePolicy(win);
    win.on('closeRequested', (request) => {
      if (options.mayClose()) return;
      request.hold();
      shell.app.requestQuit();
    });
    win.on('closed', () => {
      if (appWindow === win) appWindow = null;
      options.onClosed();
    });
    win.on('pageLoaded', options.onPageLoaded);
    win.once('readyToShow', () => void showWindowForCurrentPhase(win, 'ready-to-show'));
    setTimeout(() => {
      if (win.isDestroyed() || win.isVisible()) return;
      writeMainLog('warn', 'Window ready-to-show did not fire; showing window fallback', undefined, {
        echoConsole: false,
      });
      void showWindowForCurrentPhase(win, 'show-fallback');
    }, windowShowFallbackDelayMs).unref();

    if (login) void applyChrome(win, applyLoginWindowChrome);
    else {
      void win.setOpacity(0);
      void applyChrome(win, applyAppWindowChrome);
    }
    return win;
  }

  async function showWindowForCurrentPhase(win: ShellWindow, source: string): Promise<void> {
    if (win.isDestroyed()) return;
    if (win === appWindow) {
      if (phase === 'preparing-app') {
        if (!win.isVisible()) await win.show();
        return;
      }
      if (isLoginWindowRoute(routeOf(win))) return enterLogin(win);
    }
    await chromeWork;
    await win.setOpacity(1);
    await bringToFront(win);
    if (win === appWindow && phase === 'app') logPhase('info', 'Window shown for app phase', win, source);
  }

  async function enterLogin(win: ShellWindow): Promise<void> {
    if (win !== appWindow) return;
    phase = 'login';
    options.onLoginPhase();
    await applyChrome(win, applyLoginWindowChrome);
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
    await applyChrome(win, applyAppWindowChrome);
    logPhase('info', 'Window prepared as app (pending reveal)', win, source);
  }

  async function revealApp(win: ShellWindow, source: string): Promise<void> {
    if (win !== appWindow) return;
    clearTimeout(revealFallbackTimer);
    phase = 'app';
    await chromeWork;
    if (needsAppBounds(win)) await applyChrome(win, applyAppWindowChrome);
    if (phase !== 'app') return;
    await win.setOpacity(1);
    await bringToFront(win);
    logPhase('info', 'Window revealed as app', win, source);
  }

  /** Keeps the phase in line with the route, whichever way the page got there. */
  function installRoutePhasePolicy(win: ShellWindow): void {
    const applyPolicy = async () => {
      await chromeWork;
      if (win.isDestroyed()) return;
      const route = routeOf(win);
      if (isLoginWindowRoute(route)) {
        const settled =
          phase === 'preparing-app' ||
          (phase === 'login' &&
            !win.isMaximized() &&
            !win.isFullScreen() &&
            sameSize(win.contentSize(), loginWindowSize));
        if (!settled) await enterLogin(win);
      } else if (phase === 'app' && route !== '' && needsAppBounds(win)) {
        await applyChrome(win, applyAppWindowChrome);
        logPhase('info', 'Repaired app window bounds from route policy', win, 'route-phase-policy');
      }
    };
    win.on('navigatedInPage', () => void applyPolicy());
    win.on('pageLoaded', () => void applyPolicy());
  }

  function installSettingsPersistence(win: ShellWindow): void {
    const saveSoon = () => {
      if (phase !== 'app') return;
      clearTimeout(saveTimer);
      saveTimer = setTimeout(() => saveAppWindowSettings(win), saveDelayMs);
    };
    for (const event of ['resized', 'moved', 'maximizedChanged'] as const) win.on(event, saveSoon);
  }

  function saveAppWindowSettings(win: ShellWindow): void {
    if (win.isDestroyed() || phase !== 'app') return;
    const { x, y, width, height } = win.bounds();
    const bounds = { x, y, width, height };
    if (!isUsableWindowBounds(bounds, workAreas())) return;
    try {
      settings.writeWindowSettings({ bounds, maximized: win.isMaximized() });
    } catch (error) {
      writeMainLog('warn', 'Failed to save window settings', error);
    }
  }

  return {
    getAppWindow,
    showAppWindow,
    showWindowForCurrentPhase,
    enterLogin,
    prepareApp,
    revealApp,
    getPhase: () => phase,
    getRoute: () => (getAppWindow() ? routeOf(getAppWindow()!) : ''),
    async bringAppWindowToFront(): Promise<void> {
      const win = getAppWindow();
      if (win) await bringToFront(win);
    },
    /** At the end of the run: saves what the debounce still holds back. */
    flushAppWindowSettings(): void {
      clearTimeout(saveTimer);
      clearTimeout(revealFallbackTimer);
      if (appWindow) saveAppWindowSettings(appWindow);
    },
  };
}

async function leaveLargeStates(win: ShellWindow): Promise<void> {
  if (win.isFullScreen()) await win.setFullScreen(false);
  if (win.isMaximized()) await win.restore();
}

/** True for a window that still has the size of the sign-in page. */
function needsAppBounds(win: ShellWindow): boolean {
  const { width, height } = win.contentSize();
  return width <= loginWindowSize.width && height <= loginWindowSize.height;
}

function sameBounds(a: Rect, b: Rect): boolean {
  return a.x === b.x && a.y === b.y && sameSize(a, b);
}

export function getWindowSnapshot(win: ShellWindow): Rect & {
  readonly contentSize: Size;
  readonly visible: boolean;
  readonly maximized: boolean;
  readonly fullScreen: boolean;
  readonly opacity: number;
} {
  return {
    ...win.bounds(),
    contentSize: win.contentSize(),
    visible: win.isVisible(),
    maximized: win.isMaximized(),
    fullScreen: win.isFullScreen(),
    opacity: win.opacity(),
  };
}
