import { setTimeout as delay } from 'node:timers/promises';
import type { DesktopShell, ShellWindow } from '@/desktop-shell';
import { writeMainLog } from './log/main-log';
import { isPageDead } from './windows/renderer-window';
import { sendToWindow } from './windows/send-to-window';

/** After this time a page that has been asked is taken for one that will not answer. */
const PAGE_ANSWER_TIME_MS = 3000;
/** Nothing may keep the app from ending. */
const SHUTDOWN_LIMIT_MS = 15_000;

export interface QuitOptions {
  readonly shell: DesktopShell;
  readonly getAppWindow: () => ShellWindow | null;
  readonly bringAppWindowToFront: () => Promise<void>;
  /** There is nothing to lose: the sign-in page while nobody trades, a development run, an update that installs itself. */
  readonly needsNoQuestion: () => boolean;
  /** Ends everything that the run has started. */
  readonly shutDown: () => Promise<void>;
  readonly now?: () => number;
}

export type QuitCoordinator = ReturnType<typeof coordinateQuit>;

/** Every way of ending the app comes through here: first the user is asked, then the run is wound up. */
export function coordinateQuit(options: QuitOptions) {
  const { shell, now = Date.now } = options;
  let quitConfirmed = false;
  let shutdownStarted = false;
  /** When the main window's page was asked; null while no question is open. */
  let askedAt: number | null = null;
  let shellAsks = false;

  shell.app.on('quitRequested', (request) => {
    request.hold();
    if (shutdownStarted) return;
    const win = options.getAppWindow();
    if (quitConfirmed || request.urgent || options.needsNoQuestion() || !win || isPageDead(win)) {
      void windUp();
      return;
    }
    void ask(win);
  });

  async function ask(win: ShellWindow): Promise<void> {
    if (askedAt === null) {
      askedAt = now();
      sendToWindow(win, 'onQuitRequested');
    } else if (now() - askedAt >= PAGE_ANSWER_TIME_MS) {
      await askWithoutPage(win);
      return;
    }
    await options.bringAppWindowToFront();
  }

  /** The page had its chance: perhaps it was still loading, or an error has taken its dialogs away. */
  async function askWithoutPage(owner: ShellWindow): Promise<void> {
    if (shellAsks) return;
    shellAsks = true;
    try {
      const answer = await shell.dialogs.showMessageBox({
        type: 'question',
        title: shell.app.name,
        message: '确定要关闭程序？',
        buttons: ['确定', '取消'],
        owner,
      });
      if (answer === 0) confirmQuit();
      else cancelQuit();
    } finally {
      shellAsks = false;
    }
  }

  async function windUp(): Promise<void> {
    shutdownStarted = true;
    try {
      await Promise.race([options.shutDown(), delay(SHUTDOWN_LIMIT_MS)]);
    } catch (error) {
      writeMainLog('warn', 'Application cleanup failed during shutdown', error);
    }
    await shell.app.exit(0);
  }

  function confirmQuit(): void {
    quitConfirmed = true;
    shell.app.requestQuit();
  }

  function cancelQuit(): void {
    askedAt = null;
  }

  return {
    confirmQuit,
    cancelQuit,
    /** A new document knows nothing of the question that the old one was asked. */
    forgetQuestion: cancelQuit,
    hasShutdownStarted: () => shutdownStarted,
    restartApp(): void {
      // Who has closed the app meanwhile does not want it back.
      if (shutdownStarted) return;
      shell.app.relaunch();
      confirmQuit();
    },
  };
}
