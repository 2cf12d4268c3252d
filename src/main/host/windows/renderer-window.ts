import type { DesktopShell, ShellWindow } from '@/desktop-shell';
import { showErrorDialog } from '../log/error-dialog';
import { writeMainLog } from '../log/main-log';
import { observeMainError } from '../log/observe-error';
import { openExternalUrl } from './external-links';
import { sendToWindow } from './send-to-window';

const pagesWithoutLife = new WeakSet<ShellWindow>();

/** The window's page has crashed or never came: it can answer nothing. */
export const isPageDead = (win: ShellWindow): boolean => pagesWithoutLife.has(win);

/** What all windows with the bridge have in common. `onPageEnded` hears when a page can no longer be served. */
export function installRendererWindowHandlers(
  shell: DesktopShell,
  win: ShellWindow,
  onPageEnded: (windowId: number) => void,
): void {
  for (const event of ['pageStarted', 'closed'] as const) win.on(event, () => onPageEnded(win.id));
  win.on('newWindowRequested', (url) => void openExternalUrl(shell, url));
  win.on('fullScreenChanged', (on) => sendToWindow(win, 'onFullScreenWindowChanged', on));
  win.on('maximizedChanged', (on) => sendToWindow(win, 'onMaximizedWindowChanged', on));
  win.onShortcut({ key: 'q', [process.platform === 'darwin' ? 'meta' : 'control']: true }, () =>
    shell.app.requestQuit(),
  );

  win.on('pageLoaded', () => void pagesWithoutLife.delete(win));
  win.on('pageLoadFailed', ({ code, description, url }) => {
    pagesWithoutLife.add(win);
    observeMainError({
      error: new Error(`${code}: ${description}`),
      category: 'renderer_load_failed',
      severity: 'error',
      source: 'webContents.did-fail-load',
      sourceProcess: 'renderer',
      safeContext: { code, url },
    });
    void showErrorDialog('页面加载失败', `应用页面加载失败: ${url || 'unknown URL'}`, undefined, {
      skipLog: true,
    });
  });
  win.on('pageGone', async ({ reason, exitCode }) => {
    pagesWithoutLife.add(win);
    onPageEnded(win.id);
    observeMainError({
      error: new Error(`exitCode=${exitCode}`),
      category: 'renderer_process_gone',
      severity: 'fatal',
      source: 'webContents.render-process-gone',
      sourceProcess: 'renderer',
      safeContext: { reason, exitCode },
    });
    await showErrorDialog('渲染进程异常退出', `渲染进程已退出: ${reason}`, undefined, { skipLog: true });
    // Positions may be open: give the user his window back.
    if (!win.isDestroyed() && isPageDead(win)) await win.reload();
  });
}

export async function loadRendererRoute(shell: DesktopShell, win: ShellWindow, route: string): Promise<void> {
  const kind = shell.app.isPackaged ? 'packaged' : 'dev';
  writeMainLog('info', `Loading ${kind} renderer route: ${route}`);
  try {
    await win.loadRoute(route);
  } catch (error) {
    if (win.isDestroyed()) return;
    const message = shell.app.isPackaged ? '应用页面文件加载失败。' : '开发服务页面加载失败。';
    await showErrorDialog('页面加载失败', message, error);
  }
}

/** The fragment of the page's address; empty when there is none. */
export function getRendererHashRoute(address: string): string {
  const start = address.indexOf('#');
  return start < 0 ? '' : address.slice(start + 1);
}
