import { useEffect, useState } from 'react';
import { getShellTraits } from '@/bridge';
import { TARVIK_COMMAND_BAR_ID } from '@/components/floating-panel/panel-place';
import { cn } from '@/ui/cn';
import { getElectronAPI } from '../../../ground/window/desktop-bridge';
import { WorkspaceTabsBar } from '../../../pages/workspace/tab-bar/WorkspaceTabsBar';
import { CtpLoginHost } from '../../trading/login/CtpLoginHost';
import { requestWindowCloseConfirmation } from '../window-close/close-requests';
import { followWindowState } from './follow-window-state';
import { LiveDataNotice } from './LiveDataNotice';
import { shellLogger } from './shell-logger';
import { UpdateIndicator } from './UpdateIndicator';
import { WindowControls } from './WindowControls';

export const isDarwinShell = (api = getElectronAPI()): boolean => api?.getPlatform() === 'darwin';

const reportError = (message: string, action: string, error: unknown) =>
  shellLogger.error(message, { action, error });

function useFullScreen(): boolean {
  const [fullScreen, setFullScreen] = useState(false);
  useEffect(() => {
    const api = getElectronAPI();
    if (!api) return;
    return followWindowState(
      { onChanged: api.onFullScreenWindowChanged, query: api.isFullScreenWindow },
      { onChange: setFullScreen },
    );
  }, []);
  return fullScreen;
}

/** The bar across the top of a signed-in window; in a frameless window it is the title bar as well. */
export function ClientCommandBar() {
  const fullScreen = useFullScreen();
  const { framedWindows } = getShellTraits();
  const leavesRoomForButtons = isDarwinShell() && !framedWindows && !fullScreen;
  const drawsControls = !framedWindows && !isDarwinShell();
  return (
    <header
      id={TARVIK_COMMAND_BAR_ID}
      className={cn(
        'flex h-9.5 shrink-0 items-stretch border-b border-border bg-card [app-region:drag]',
        leavesRoomForButtons && 'pl-20',
      )}
    >
      <span className="flex w-12 shrink-0 items-center justify-center">
        <img src="./quorvane_logo.svg" alt="Quorvane Tarvik" className="size-5.5" draggable={false} />
      </span>
      <WorkspaceTabsBar />
      <div className={cn('flex items-center gap-2 [app-region:no-drag]', !drawsControls && 'pr-2')}>
        <LiveDataNotice />
        <UpdateIndicator />
        {drawsControls && (
          <WindowControls
            api={getElectronAPI()}
            controlHoverClassName="hover:bg-muted hover:text-foreground"
            onCloseRequested={requestWindowCloseConfirmation}
            onError={reportError}
          />
        )}
      </div>
      <CtpLoginHost />
    </header>
  );
}
