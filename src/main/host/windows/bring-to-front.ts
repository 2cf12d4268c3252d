import type { ShellWindow } from '@/desktop-shell';

export async function bringToFront(win: ShellWindow): Promise<void> {
  if (win.isDestroyed()) return;
  if (win.isMinimized()) await win.restore();
  if (!win.isVisible()) await win.show();
  await win.focus();
  if (process.platform !== 'darwin') await win.moveToTop();
  if (process.platform === 'win32' && !win.isFocused()) {
    // Windows refuses the focus to programs in the background; a window on top of all others gets it.
    await win.setAlwaysOnTop(true);
    await win.setAlwaysOnTop(false);
    await win.focus();
  }
}
