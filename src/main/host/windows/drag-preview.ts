import type { WorkspaceTabDragPreview } from '@/bridge';
import type { DesktopShell, ShellWindow } from '@/desktop-shell';
import { contains, keepInside } from './app-bounds';
import { createDragPreviewHtml } from './drag-preview-page';

const dragPreviewSize = { width: 200, height: 36 };
const POINTER_OFFSET = { x: -8, y: -14 };
const REFRESH_MS = 16;

/** The little tab that follows the pointer while it is dragged outside the main window. */
export function createDragPreview(shell: DesktopShell) {
  let preview: ShellWindow | null = null;

  function stop(): void {
    const win = preview;
    preview = null;
    win?.destroy();
  }

  function follow(owner: ShellWindow, win: ShellWindow): void {
    if (owner.isDestroyed() || win.isDestroyed()) {
      stop();
      return;
    }
    const pointer = shell.screen.pointer();
    if (contains(owner.bounds(), pointer)) {
      if (win.isVisible()) void win.hide();
      return;
    }
    const corner = { x: pointer.x + POINTER_OFFSET.x, y: pointer.y + POINTER_OFFSET.y };
    const { workArea } = shell.screen.displayNearest(pointer);
    void win.setBounds(keepInside({ ...corner, ...dragPreviewSize }, workArea));
    if (!win.isVisible()) void win.showInactive();
  }

  async function show(owner: ShellWindow, tab: WorkspaceTabDragPreview): Promise<void> {
    stop();
    const { transparentWindows, hiddenWindows, globalPointer } = shell.capabilities;
    // Anything less would be a window in the trader's way instead of a hint.
    if (!transparentWindows || !hiddenWindows || !globalPointer) return;
    const win = shell.windows.create({
      bounds: dragPreviewSize,
      frame: false,
      transparent: true,
      backgroundColor: '#00000000',
      alwaysOnTop: true,
      focusable: false,
      skipTaskbar: true,
      limits: { resizable: false, maximizable: false, minimizable: false },
    });
    preview = win;
    void win.setClickThrough(true);
    try {
      await win.loadHtml(createDragPreviewHtml(tab));
    } catch {
      if (preview === win) stop();
      return;
    }
    if (preview !== win) return;
    follow(owner, win);
    const timer = setInterval(() => follow(owner, win), REFRESH_MS);
    win.once('closed', () => {
      clearInterval(timer);
      if (preview === win) preview = null;
    });
  }

  return { show, stop };
}
