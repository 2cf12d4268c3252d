import { setTimeout as delay } from 'node:timers/promises';
import { stopsEndWithApp } from '@/ctp-trading/orders/count-watched-stops';
import type { DesktopShell, ShellWindow } from '@/desktop-shell';
import { writeMainLog } from './log/main-log';
import { isPageDead } from './windows/renderer-window';
import { sendToWindow } from './windows/send-to-window';

/** A page that has not shown its question by then is taken for one that never will. */
const PAGE_PATIENCE_MS = 3000;
/** Nothing may keep the app from ending. */
const SHUTDOWN_LIMIT_MS = 15_000;
/** Who closes the app sooner has not waited for its page. */
const START_LIMIT_S = 20;

export interface QuitOptions {
  readonly shell: DesktopShell;
  readonly getAppWindow: () => ShellWindow | null;
  readonly bringAppWindowToFront: () => Promise<void>;
  /** There is nothing to lose: the sign-in page while nobody trades, a development run, an update that installs itself. */
  readonly needsNoQuestion: () => boolean;
  /** Whether an account is logged in to trading or about to be. */
  readonly isTrading: () => boolean;
  /** How many stop orders are watched no longer than the app runs. */
  readonly countWatchedStops: () => number;
  /** No page of this version has run yet: where another one is installed, that goes on after a failure. */
  readonly hasNeverRun: () => boolean;
  /** Ends everything that the run has started. */
  readonly shutDown: () => Promise<void>;
}

export type QuitCoordinator = ReturnType<typeof coordinateQuit>;

/** Every way of ending the app comes through here: first the user is asked, then the run is wound up. */
export function coordinateQuit(options: QuitOptions) {
  const { shell } = options;
  let quitConfirmed = false;
  let shutdownStarted = false;
  /** Runs from a request until the page says that its question is shown. */
  let patience: NodeJS.Timeout | undefined;
  let shellAsks = false;

  shell.app.on('quitRequested', (request) => {
    request.hold();
    if (shutdownStarted) return;
    const win = options.getAppWindow();
    const hasPage = win && (!isPageDead(win) || options.isTrading());
    if (quitConfirmed || request.urgent || options.needsNoQuestion() || !hasPage) void windUp(request.urgent);
    else askPage(win);
  });

  function askPage(win: ShellWindow): void {
    patience ??= setTimeout(() => {
      patience = undefined;
      if (!shutdownStarted) void askWithoutPage(win);
    }, PAGE_PATIENCE_MS);
    sendToWindow(win, 'onQuitRequested');
    void options.bringAppWindowToFront();
  }

  function endPatience(): void {
    clearTimeout(patience);
    patience = undefined;
  }

  /** The page has died, is still loading, or an error has taken its dialogs away. */
  async function askWithoutPage(owner: ShellWindow): Promise<void> {
    if (shellAsks) return;
    shellAsks = true;
    const stops = options.countWatchedStops();
    try {
      const answer = await shell.dialogs.showMessageBox({
        type: 'question',
        title: shell.app.name,
        message: '确定要关闭程序？',
        ...(stops > 0 && { detail: stopsEndWithApp(stops) }),
        buttons: ['确定', '取消'],
        owner,
      });
      if (answer === 0) confirmQuit();
    } finally {
      shellAsks = false;
    }
  }

  async function windUp(isUrgent: boolean): Promise<void> {
    shutdownStarted = true;
    const hasFailed = !isUrgent && process.uptime() > START_LIMIT_S && options.hasNeverRun();
    endPatience();
    try {
      await Promise.race([options.shutDown(), delay(SHUTDOWN_LIMIT_MS)]);
    } catch (error) {
      writeMainLog('warn', 'Application cleanup failed during shutdown', error);
    }
    await shell.app.exit(hasFailed ? 1 : 0);
  }

  function confirmQuit(): void {
    quitConfirmed = true;
    shell.app.requestQuit();
  }

  return {
    confirmQuit,
    /** The page's question is before the user, or he has answered it with no. */
    noteQuestion: endPatience,
    hasShutdownStarted: () => shutdownStarted,
    restartApp(): void {
      // Who has closed the app meanwhile does not want it back.
      if (shutdownStarted) return;
      shell.app.relaunch();
      confirmQuit();
    },
  };
}
