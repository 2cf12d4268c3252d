import type { DesktopShell } from '@/desktop-shell';
import { resolveMainLogPath, writeMainLog } from './main-log';
import { observeMainError } from './observe-error';
import { serializeError } from './serialize-error';

let shell: DesktopShell | undefined;
let dialogOpen = false;

export interface ErrorDialogOptions {
  /** The failure is in the log already. */
  readonly skipLog?: boolean;
  readonly quitAfterDismiss?: boolean;
}

/** Shows a failure that the user must see, one at a time; completes when the box is closed. */
export async function showErrorDialog(
  title: string,
  message: string,
  error?: unknown,
  { skipLog = false, quitAfterDismiss = false }: ErrorDialogOptions = {},
): Promise<void> {
  if (!skipLog) writeMainLog('error', `${title}: ${message}`, error);
  if (dialogOpen || !shell) return;
  dialogOpen = true;
  try {
    const detail = [error === undefined ? '' : serializeError(error), logFileHint()].filter(Boolean);
    await shell.dialogs.showMessageBox({
      type: 'error',
      title,
      message,
      detail: detail.join('\n\n'),
      buttons: ['确定'],
    });
  } catch (failure) {
    writeMainLog('warn', 'Failed to show error dialog', failure);
  } finally {
    dialogOpen = false;
  }
  if (quitAfterDismiss) shell.app.requestQuit();
}

function logFileHint(): string {
  try {
    return `日志文件: ${resolveMainLogPath()}`;
  } catch {
    return '';
  }
}

/** The app stays open after each of these, so that the user can finish what he is doing and report it. */
export function installMainProcessErrorHandlers(desktop: DesktopShell): void {
  shell = desktop;
  process.on('uncaughtException', (error) => {
    observeMainError({
      error,
      category: 'main_uncaught_exception',
      severity: 'fatal',
      source: 'process.uncaughtException',
    });
    void showErrorDialog('未捕获异常', '主进程发生未捕获异常，应用将保持打开以便排查。', error, {
      skipLog: true,
    });
  });
  process.on('unhandledRejection', (error) => {
    observeMainError({
      error,
      category: 'main_unhandled_rejection',
      severity: 'error',
      source: 'process.unhandledRejection',
    });
    void showErrorDialog('未处理的异步错误', '主进程发生未处理的异步错误，应用将保持打开以便排查。', error, {
      skipLog: true,
    });
  });
  desktop.app.on('helperGone', ({ type, reason, exitCode }) => {
    observeMainError({
      error: new Error(`${type} process gone: ${reason}`),
      category: 'electron_child_process_gone',
      severity: type === 'GPU' ? 'error' : 'fatal',
      source: 'app.child-process-gone',
      safeContext: { type, reason, exitCode },
    });
  });
}
