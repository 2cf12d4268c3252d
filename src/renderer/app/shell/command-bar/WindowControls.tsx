import { Minus, Square, X } from 'lucide-react';
import { useEffect, useState } from 'react';
import type { ElectronApi } from '@/bridge';
import { cn } from '@/ui/cn';
import { followWindowState } from './follow-window-state';
import { RestoreWindowIcon } from './RestoreWindowIcon';

type ErrorReport = (message: string, action: string, error: unknown) => void;
type WindowCommand = 'minimizeWindow' | 'toggleMaximizeWindow' | 'closeWindow';

interface WindowControlsProps {
  api: ElectronApi | null;
  controlHoverClassName: string;
  /** Closing this window means quitting, which wants a question first. */
  onCloseRequested(): void;
  onError: ErrorReport;
}

export function WindowControls({
  api,
  controlHoverClassName,
  onCloseRequested,
  onError,
}: WindowControlsProps) {
  const [maximized, setMaximized] = useState(false);

  useEffect(() => {
    if (!api) return;
    return followWindowState(
      { onChanged: api.onMaximizedWindowChanged, query: api.isMaximizedWindow },
      {
        onChange: setMaximized,
        onQueryFailed: (error) => onError('Failed to read the maximised state', 'isMaximizedWindow', error),
      },
    );
  }, [api, onError]);

  const run = async (command: WindowCommand) => {
    try {
      await api?.[command]();
    } catch (error) {
      onError('Window command failed', command, error);
    }
  };
  const close = () => (api?.isDetachedWindow() ? run('closeWindow') : onCloseRequested());

  const button = 'flex h-full w-11 items-center justify-center text-muted-foreground transition-colors';
  const sizeLabel = maximized ? '还原' : '放大';
  return (
    <div className="flex h-full [app-region:no-drag]">
      <button
        type="button"
        aria-label="缩小"
        title="缩小"
        className={cn(button, controlHoverClassName)}
        onClick={() => run('minimizeWindow')}
      >
        <Minus className="size-4" />
      </button>
      <button
        type="button"
        aria-label={sizeLabel}
        title={sizeLabel}
        className={cn(button, controlHoverClassName)}
        onClick={() => run('toggleMaximizeWindow')}
      >
        {maximized ? <RestoreWindowIcon className="size-4" /> : <Square className="size-3.5" />}
      </button>
      <button
        type="button"
        aria-label="关闭"
        title="关闭"
        className={cn(button, 'hover:bg-destructive-fill hover:text-on-fill')}
        onClick={close}
      >
        <X className="size-4" />
      </button>
    </div>
  );
}
