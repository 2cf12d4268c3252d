import { MaximizeIcon, MinimizeIcon, RotateCcwIcon } from 'lucide-react';
import { type CSSProperties, type ReactNode, useEffect, useRef, useSyncExternalStore } from 'react';
import { Button } from '@/ui/Button';
import { showWholeWindowForDialogs } from '@/ui/full-screen';
import { FullScreenLayers } from '@/ui/ScaledPage';

interface Props {
  symbol: string;
  toolbar: ReactNode;
  footerLeading: ReactNode;
  footerTrailing: ReactNode;
  /** Brings all bars into view. */
  onReset: () => void;
  children: ReactNode;
}

function followFullScreen(listener: () => void): () => void {
  document.addEventListener('fullscreenchange', listener);
  return () => document.removeEventListener('fullscreenchange', listener);
}

/** On the whole screen nothing has the page's zoom. */
const UNSCALED = { '--page-scale': 1 } as CSSProperties;

/** A chart with its tools above and its span below, which can have the whole screen for itself. */
export function AdvancedChartWorkspace(props: Props) {
  const { symbol, toolbar, footerLeading, footerTrailing, onReset, children } = props;
  const frame = useRef<HTMLElement>(null);
  const full = useSyncExternalStore(followFullScreen, () => document.fullscreenElement);
  const isFull = full !== null && full === frame.current;
  useEffect(() => (isFull && frame.current ? showWholeWindowForDialogs(frame.current) : undefined), [isFull]);
  const enlargeLabel = isFull ? '退出全屏' : '全屏图表';
  const toggle = () => {
    const change = isFull ? document.exitFullscreen() : frame.current?.requestFullscreen();
    // A window may refuse; then all stays as it is.
    change?.catch(() => undefined);
  };
  return (
    <section
      ref={frame}
      aria-label={`${symbol}高级图表工作区`}
      className="flex size-full min-h-0 flex-col bg-background"
      style={isFull ? UNSCALED : undefined}
    >
      <FullScreenLayers element={isFull ? frame.current : null}>
        <header className="flex h-9 shrink-0 items-center gap-2 border-b px-3">
          <span title={symbol} className="min-w-0 truncate font-semibold">
            {symbol}
          </span>
          <span className="h-4 w-px shrink-0 bg-border" />
          <div className="flex min-w-0 flex-1 items-center gap-1.5 overflow-x-auto">{toolbar}</div>
          <Button
            variant="ghost"
            size="icon-xs"
            title="重置图表视图"
            aria-label="重置图表视图"
            onClick={onReset}
          >
            <RotateCcwIcon />
          </Button>
          <Button
            variant="ghost"
            size="icon-xs"
            title={enlargeLabel}
            aria-label={enlargeLabel}
            aria-pressed={isFull}
            onClick={toggle}
          >
            {isFull ? <MinimizeIcon /> : <MaximizeIcon />}
          </Button>
        </header>
        <div className="relative min-h-0 flex-1">{children}</div>
        <footer className="flex h-9 shrink-0 items-center gap-2 border-t px-3">
          <div className="flex min-w-0 flex-1 overflow-x-auto">{footerLeading}</div>
          {footerTrailing}
        </footer>
      </FullScreenLayers>
    </section>
  );
}
