import type { Rect, ShellWindow, Size } from '@/desktop-shell';

interface WindowSnapshot extends Rect {
  readonly contentSize: Size;
  readonly visible: boolean;
  readonly maximized: boolean;
  readonly fullScreen: boolean;
  readonly opacity: number;
}

export function getWindowSnapshot(win: ShellWindow): WindowSnapshot {
  return {
    ...win.bounds(),
    contentSize: win.contentSize(),
    visible: win.isVisible(),
    maximized: win.isMaximized(),
    fullScreen: win.isFullScreen(),
    opacity: win.opacity(),
  };
}
