import type { BridgeHandlers } from '@/bridge';
import type { ShellWindow } from '@/desktop-shell';
import type { QuitCoordinator } from '../quit';
import type { WindowManager } from './window-manager';
import type { WorkspaceTabWindows } from './workspace-tab-windows';

type Handlers = Pick<
  BridgeHandlers<ShellWindow>,
  | 'isMainWindow'
  | 'enterLoginWindow'
  | 'prepareAppWindow'
  | 'revealAppWindow'
  | 'notifyRendererReady'
  | 'minimizeWindow'
  | 'toggleFullScreenWindow'
  | 'toggleMaximizeWindow'
  | 'closeWindow'
  | 'isFullScreenWindow'
  | 'isMaximizedWindow'
  | 'confirmQuit'
  | 'cancelQuit'
  | 'notifyQuitQuestionShown'
>;

export function createWindowHandlers(
  windows: WindowManager,
  tabWindows: WorkspaceTabWindows,
  quit: QuitCoordinator,
  requestQuit: () => void,
  onPageRuns: () => void,
): Handlers {
  return {
    isMainWindow: (win) => win === windows.getAppWindow(),
    enterLoginWindow: windows.enterLogin,
    prepareAppWindow: (win) => windows.prepareApp(win, 'window-prepare-app-ipc'),
    revealAppWindow: (win) => windows.revealApp(win, 'window-reveal-app-ipc'),
    notifyRendererReady(win) {
      void windows.showWindowForCurrentPhase(win, 'renderer-ready');
      onPageRuns();
    },
    minimizeWindow: (win) => win.minimize(),
    toggleFullScreenWindow: (win) => win.setFullScreen(!win.isFullScreen()),
    toggleMaximizeWindow: (win) => (win.isMaximized() ? win.restore() : win.maximize()),
    closeWindow: (win) => {
      if (!tabWindows.requestClose(win)) requestQuit();
    },
    isFullScreenWindow: (win) => win.isFullScreen(),
    isMaximizedWindow: (win) => win.isMaximized(),
    confirmQuit: quit.confirmQuit,
    cancelQuit: quit.noteQuestion,
    notifyQuitQuestionShown: quit.noteQuestion,
  };
}
