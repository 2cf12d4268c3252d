import type { BridgeHandlers, DetachWorkspaceTabRequest, DetachWorkspaceTabResult } from '@/bridge';
import type { DesktopShell, Point, Rect, ShellWindow, Size } from '@/desktop-shell';
import { isRecord } from '@/shared-core/records';
import { isText } from '../storage/files';
import { contains, keepInside } from './app-bounds';
import { bringToFront } from './bring-to-front';
import { createDragPreview } from './drag-preview';
import { isPageDead } from './renderer-window';
import { sendToWindow } from './send-to-window';

const maxDetachedWindows = 3;
const detachedWindowMinimumSize: Size = { width: 640, height: 420 };
const POINTER_ABOVE_TITLE = 20;
const BESIDE_OFFSET = 50;
const showFallbackDelayMs = 3000;

export interface WorkspaceTabWindowsOptions {
  readonly shell: DesktopShell;
  readonly getMainWindow: () => ShellWindow | null;
  readonly installWindowHandlers: (win: ShellWindow) => void;
  readonly isQuitting: () => boolean;
}

type Handlers = Pick<
  BridgeHandlers<ShellWindow>,
  | 'isDetachedWindow'
  | 'isCursorOutsideWindow'
  | 'setWorkspaceTabDragPreview'
  | 'detachWorkspaceTab'
  | 'listDetachedWorkspaceTabs'
  | 'confirmDetachedWorkspaceClose'
>;

export type WorkspaceTabWindows = ReturnType<typeof createWorkspaceTabWindows>;

/** Workspace tabs in windows of their own, which hand their tab back when they close. */
export function createWorkspaceTabWindows(options: WorkspaceTabWindowsOptions) {
  const { shell, getMainWindow } = options;
  const windows = new Map<string, ShellWindow>();
  /** The tab record that a window handed over on its way out. */
  const handedOver = new WeakMap<ShellWindow, unknown>();
  const dragPreview = createDragPreview(shell);

  const isDetached = (win: ShellWindow) => [...windows.values()].includes(win);

  async function detach(tab: DetachWorkspaceTabRequest): Promise<DetachWorkspaceTabResult> {
    const main = getMainWindow();
    if (!main) throw new Error('main workspace window is not available');
    const existing = windows.get(tab.tabId);
    if (existing) {
      await bringToFront(existing);
      return { ok: true };
    }
    if (windows.size >= maxDetachedWindows) return { ok: false, reason: 'window_limit' };

    const win = shell.windows.create({
      title: `${tab.tabName} — Quorvane Tarvik`,
      bounds: placeDetachedWindow(shell, main.bounds(), tab.placement === 'cursor'),
      backgroundColor: '#000000',
      frame: false,
      limits: { minimumSize: detachedWindowMinimumSize },
    });
    windows.set(tab.tabId, win);
    options.installWindowHandlers(win);
    showWhenReady(win);
    win.on('closeRequested', (request) => {
      if (handedOver.has(win) || options.isQuitting() || isPageDead(win)) return;
      request.hold();
      requestClose(win);
    });
    win.on('closed', () => {
      windows.delete(tab.tabId);
      const owner = getMainWindow();
      if (!owner || options.isQuitting()) return;
      const handOver = handedOver.has(win) ? { tab: handedOver.get(win) } : {};
      sendToWindow(owner, 'onWorkspaceTabReattached', { tabId: tab.tabId, ...handOver });
    });
    sendToWindow(main, 'onWorkspaceTabDetached', { tabId: tab.tabId });
    // A page that cannot be loaded reports itself.
    win.loadRoute(`/workspace?detachedTabId=${encodeURIComponent(tab.tabId)}`).catch(() => {});
    return { ok: true };
  }

  function showWhenReady(win: ShellWindow): void {
    win.once('shown', dragPreview.stop);
    win.once('readyToShow', () => void bringToFront(win));
    setTimeout(() => {
      if (!win.isDestroyed() && !win.isVisible()) void bringToFront(win);
    }, showFallbackDelayMs).unref();
  }

  /** Asks a detached window for its tab; false for any other window. */
  function requestClose(win: ShellWindow): boolean {
    if (!isDetached(win)) return false;
    if (isPageDead(win)) win.close();
    else sendToWindow(win, 'onDetachedWorkspaceCloseRequested');
    return true;
  }

  const handlers: Handlers = {
    isDetachedWindow: isDetached,
    isCursorOutsideWindow: (win) => !contains(win.bounds(), shell.screen.pointer()),
    setWorkspaceTabDragPreview(win, preview) {
      if (win !== getMainWindow()) return;
      if (preview) void dragPreview.show(win, preview);
      else dragPreview.stop();
    },
    detachWorkspaceTab(_win, tab) {
      if (!isRecord(tab) || !isText(tab.tabId)) throw new Error('invalid workspace tab');
      return detach(tab);
    },
    listDetachedWorkspaceTabs: () => [...windows.keys()],
    async confirmDetachedWorkspaceClose(win, { tabId, tab }) {
      if (windows.get(tabId) !== win) return;
      if (tab !== undefined) handedOver.set(win, tab);
      await win.hide();
      win.destroy();
    },
  };

  return {
    handlers,
    requestClose,
    /** Ends all detached windows; the main window gets their tabs back as it last knew them. */
    closeAll(): void {
      dragPreview.stop();
      for (const win of [...windows.values()]) win.destroy();
    },
  };
}

function placeDetachedWindow(shell: DesktopShell, main: Rect, atPointer: boolean): Rect {
  const pointer = shell.screen.pointer();
  const desired: Point = atPointer
    ? { x: pointer.x - Math.round(main.width / 2), y: pointer.y - POINTER_ABOVE_TITLE }
    : { x: main.x + BESIDE_OFFSET, y: main.y + BESIDE_OFFSET };
  const { workArea } = shell.screen.displayNearest(atPointer ? pointer : desired);
  return keepInside({ ...main, ...desired }, workArea);
}
