import { fstatSync } from 'node:fs';
import type { DesktopShell } from '@/desktop-shell';
import type { WindowManager } from './windows/window-manager';
import { getWindowSnapshot } from './windows/window-snapshot';

const AUTOMATION_GLOBAL = '__tarvikE2E';
const CHANNEL = 'tarvik-e2e';

/** Lets whoever drives the app from outside lead its main window through the phases. Off in ordinary runs. */
export function installAutomation(shell: DesktopShell, windows: WindowManager): void {
  const snapshot = () => {
    const win = windows.getAppWindow();
    if (!win) return null;
    const { contentSize, opacity, visible } = getWindowSnapshot(win);
    return { phase: windows.getPhase(), route: windows.getRoute(), contentSize, opacity, visible };
  };
  const operations: Readonly<Record<string, () => unknown>> = {
    enterLogin: () => withWindow(windows.enterLogin),
    prepareApp: () => withWindow((win) => windows.prepareApp(win, 'e2e')),
    revealApp: () => withWindow((win) => windows.revealApp(win, 'e2e')),
    getContentSize: () => snapshot()?.contentSize ?? null,
    getPhase: () => snapshot()?.phase ?? null,
    getRoute: () => snapshot()?.route ?? null,
    getSnapshot: snapshot,
  };
  function withWindow(operation: WindowManager['enterLogin']): Promise<void> | null {
    const win = windows.getAppWindow();
    return win && operation(win);
  }
  shell.channels.handle(CHANNEL, (_win, name: string) => operations[name]?.());

  // A driver that is killed must not leave the app behind. Its end of the pipe closes with it.
  if (fstatSync(0).isSocket())
    process.stdin.resume().once('close', () => process.kill(process.pid, 'SIGTERM'));
}

/** The part of the bridge script that publishes the operations; each answers with a promise. */
export const AUTOMATION_SCRIPT = `publish('${AUTOMATION_GLOBAL}', Object.fromEntries(
    ['enterLogin', 'prepareApp', 'revealApp', 'getContentSize', 'getPhase', 'getRoute', 'getSnapshot']
      .map((name) => [name, () => transport.request('${CHANNEL}', name)]),
  ));`;
