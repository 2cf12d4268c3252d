import type { DesktopShell } from '@/desktop-shell';
import { writeMainLog } from './log/main-log';
import type { SessionEnd } from './log/session-marker';

/** A browser that has lived shorter would die again. */
const SHORTEST_LIFE_S = 60;

export interface BrowserLossOptions {
  readonly shell: DesktopShell;
  readonly isQuitting: () => boolean;
  readonly countWatchedStops: () => number;
}

/** With the browser all windows are gone, and stop orders lose their watch: the app starts again and says so. */
export function followBrowserLoss({ shell, isQuitting, countWatchedStops }: BrowserLossOptions) {
  let loss: SessionEnd | undefined;
  shell.app.on('helperGone', () => {
    // Without a display nobody would see the next run.
    const startsAgain = !isQuitting() && process.uptime() >= SHORTEST_LIFE_S && shell.capabilities.display;
    loss = startsAgain ? { browserLost: { watchedStops: countWatchedStops() } } : {};
    if (startsAgain) shell.app.relaunch();
  });

  return {
    /** However well a run without its browser is wound up, it did not end by itself. */
    describeEnd: (): SessionEnd => loss ?? { cleanShutdownAt: new Date().toISOString() },

    /** For the next run. It ends where the display has gone together with the browser. */
    async tellRestart({ browserLost }: SessionEnd): Promise<void> {
      if (!browserLost) return;
      if (!shell.capabilities.display) await shell.app.exit();
      const { watchedStops } = browserLost;
      shell.dialogs
        .showMessageBox({
          type: 'warning',
          title: shell.app.name,
          message: '浏览器异常退出，应用已重新启动',
          ...(watchedStops > 0 && { detail: `${watchedStops} 个条件单不再监控，请重新登录交易账户` }),
        })
        .catch((error: unknown) =>
          writeMainLog('error', 'The loss of the browser could not be shown', error),
        );
    },
  };
}
