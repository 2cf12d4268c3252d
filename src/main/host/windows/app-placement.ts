import type { DesktopShell, ShellWindow } from '@/desktop-shell';
import { isRecord } from '@/shared-core/records';
import { writeMainLog } from '../log/main-log';
import type { SettingsStore } from '../storage/settings-store';
import { getAdaptiveAppWindowBounds, isUsableWindowBounds } from './app-bounds';
import type { AppPlacement } from './window-chrome';

const saveDelayMs = 250;

/** Remembers where the app window stood. */
export function createAppPlacement(shell: DesktopShell, settings: SettingsStore) {
  let saveTimer: NodeJS.Timeout | undefined;

  const workAreas = () => shell.screen.displays().map((display) => display.workArea);

  function save(win: ShellWindow): void {
    clearTimeout(saveTimer);
    // A minimised window does not tell whether it will be maximised again.
    if (win.isDestroyed() || win.isMinimized()) return;
    const { x, y, width, height } = win.bounds();
    const bounds = { x, y, width, height };
    if (!isUsableWindowBounds(bounds, workAreas())) return;
    try {
      settings.writeWindowSettings({ bounds, maximized: win.isMaximized() });
    } catch (error) {
      writeMainLog('warn', 'Failed to save window settings', error);
    }
  }

  return {
    /** Where it stood last, if it can stand there now; else a good place on the window's display. */
    place(win: ShellWindow): AppPlacement {
      const saved = settings.readWindowSettings();
      const { bounds, maximized } = isRecord(saved) ? saved : {};
      return {
        bounds: isUsableWindowBounds(bounds, workAreas())
          ? bounds
          : getAdaptiveAppWindowBounds(shell.screen.displayMatching(win.bounds()).workArea),
        maximized: maximized === true,
      };
    },
    save,
    /** Saves after every move and change of size, once the window has come to rest. */
    follow(win: ShellWindow, isApp: () => boolean): void {
      const saveSoon = () => {
        clearTimeout(saveTimer);
        saveTimer = setTimeout(() => isApp() && save(win), saveDelayMs);
      };
      for (const event of ['resized', 'moved', 'maximizedChanged'] as const) win.on(event, saveSoon);
    },
  };
}
