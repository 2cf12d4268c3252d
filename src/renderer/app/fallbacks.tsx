import { RefreshCw } from 'lucide-react';
import { Button } from '@/ui/Button';
import { ClientErrorFallback } from '../ground/window/errors/ClientErrorFallback';
import type { ErrorFallbackProps } from '../ground/window/errors/TarvikErrorBoundary';
import market from '../pages/market/market.page';
import { BootSplashDismiss } from './BootSplashDismiss';

/** In the place of a page or of everything below the command bar. */
export function ErrorBoundaryFallback(props: ErrorFallbackProps) {
  return (
    <ClientErrorFallback
      {...props}
      title="页面发生错误"
      onHome={() => {
        window.location.hash = market.path;
        props.resetError();
      }}
    />
  );
}

/** In the place of the whole interface. What failed may have been its start, so only a reload starts anew. */
export function AppErrorFallback(props: ErrorFallbackProps) {
  const reload = () => window.location.reload();
  return (
    <>
      <BootSplashDismiss hasFailed />
      <ClientErrorFallback
        {...props}
        resetError={reload}
        title="应用发生错误"
        onHome={() => {
          window.location.hash = market.path;
          reload();
        }}
      />
    </>
  );
}

/** In the place of the command bar; the pages below go on. */
export function HeaderErrorFallback({ resetError }: ErrorFallbackProps) {
  return (
    <div className="flex h-9.5 shrink-0 items-center gap-3 border-b border-border bg-card px-3 text-muted-foreground">
      顶部栏发生错误
      <Button size="mini" variant="outline" onClick={resetError}>
        <RefreshCw />
        重试
      </Button>
    </div>
  );
}
