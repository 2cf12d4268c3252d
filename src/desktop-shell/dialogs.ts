import { randomUUID } from 'node:crypto';
import { existsSync } from 'node:fs';
import { basename, extname, join } from 'node:path';
import { escapeHtml } from './escape-html';
import { type FullMessageBox, showSystemMessageBox } from './system/message-box';
import { askSavePath } from './system/save-dialog';
import type { ShellDialogs, ShellWindows } from './types';

export interface DialogOptions {
  readonly downloads: string | null;
  readonly temp: string;
  hasDisplay(): boolean;
  /** Null before windows can be created. */
  windows(): ShellWindows | null;
}

/** The system's own dialogs where it has them, a window of the app or the console where it has not. */
export function createDialogs(options: DialogOptions): ShellDialogs {
  return {
    async showMessageBox({ owner: _owner, ...asked }) {
      const buttons = asked.buttons?.length ? asked.buttons : ['确定'];
      const box: FullMessageBox = {
        detail: '',
        defaultButton: 0,
        cancelButton: buttons.length - 1,
        ...asked,
        buttons,
      };
      if (options.hasDisplay()) {
        // On Linux a box of the system's lies below every window that the app brings up after it.
        const answer =
          process.platform === 'linux' && options.windows() ? null : await showSystemMessageBox(box);
        if (answer !== null) return answer;
        const windows = options.windows();
        if (windows) return showInWindow(box, windows);
      }
      console.error([`${box.title}: ${box.message}`, box.detail].filter(Boolean).join('\n'));
      return box.defaultButton;
    },

    async showSaveDialog({ owner: _owner, ...asked }) {
      const answer = options.hasDisplay() ? await askSavePath(asked) : null;
      return answer ? answer.path : freePath(options.downloads ?? options.temp, asked.defaultPath);
    },
  };
}

/** A name in the folder that no file has yet. */
function freePath(folder: string, proposed: string): string {
  // Characters that one system or another refuses, or reads as something else.
  const name =
    basename(proposed)
      .replace(/[\p{Cc}<>:"/\\|?*]/gu, '_')
      .replace(/^\.+$/, '') || 'export';
  const extension = extname(name);
  const stem = name.slice(0, name.length - extension.length);
  for (let number = 1; ; number += 1) {
    const path = join(folder, number === 1 ? name : `${stem} (${number})${extension}`);
    if (!existsSync(path)) return path;
  }
}

async function showInWindow(box: FullMessageBox, windows: ShellWindows): Promise<number> {
  // Other windows come up by themselves while the app starts: the box would lie below them.
  const contentSize = { width: 460, height: 260 };
  const window = windows.create({ title: box.title, contentSize, alwaysOnTop: true });
  const answer = new Promise<number>((resolve) => {
    window.on('navigatedInPage', (url) => resolve(Number(url.split('#')[1])));
    window.on('closed', () => resolve(box.cancelButton));
  });
  await window.loadHtml(messageBoxPage(box));
  await window.center();
  await window.show();
  const chosen = await answer;
  window.destroy();
  return chosen;
}

/** Nobody has read a box that came up under a key on its way to another window. */
const READING_MS = 400;

function messageBoxPage({ title, message, detail, buttons, defaultButton, cancelButton }: FullMessageBox) {
  const row = buttons.map(
    (label, index) => `<button${index === defaultButton ? ' autofocus' : ''}>${escapeHtml(label)}</button>`,
  );
  const nonce = randomUUID();
  return `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><title>${escapeHtml(title)}</title>
<meta http-equiv="Content-Security-Policy" content="default-src 'none'; style-src 'unsafe-inline'; script-src 'nonce-${nonce}'">
<style>
  :root { color-scheme: light dark; font: 14px/1.6 system-ui, sans-serif }
  body { background: Canvas; box-sizing: border-box; display: flex; flex-direction: column; height: 100vh; margin: 0; padding: 20px }
  h1 { font-size: 15px; margin: 0 0 8px }
  pre { flex: 1; font: inherit; margin: 0; overflow: auto; white-space: pre-wrap }
  nav { display: flex; gap: 8px; justify-content: end; padding-top: 16px }
  button { font: inherit; padding: 4px 16px }
</style>
<h1>${escapeHtml(message)}</h1><pre>${escapeHtml(detail)}</pre><nav>${row.join('')}</nav>
<script nonce="${nonce}">
  const answer = (index) => {
    if (performance.now() > ${READING_MS}) location.hash = index;
  };
  document.querySelectorAll('button').forEach((button, index) => {
    button.addEventListener('click', () => answer(index));
  });
  addEventListener('keydown', ({ key }) => key === 'Escape' && answer(${cancelButton}));
</script></html>`;
}
