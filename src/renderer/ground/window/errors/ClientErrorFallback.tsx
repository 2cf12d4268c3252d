import { House, RefreshCw } from 'lucide-react';
import { useState } from 'react';
import { Button } from '@/ui/Button';
import { QUORVANE_CONTACT } from '../contact';
import { summarizeError } from './describe-error';
import type { ErrorFallbackProps } from './TarvikErrorBoundary';
import { TechnicalDetails } from './TechnicalDetails';

interface ClientErrorFallbackProps extends ErrorFallbackProps {
  title: string;
  onHome(): void;
}

/** The error screen that takes the place of what failed to render. */
export function ClientErrorFallback({ error, eventId, resetError, onHome, title }: ClientErrorFallbackProps) {
  const [timestamp] = useState(() => new Date());
  return (
    <main className="flex h-full items-center justify-center overflow-auto bg-background p-6">
      <div className="flex w-110 max-w-full flex-col items-center gap-3 text-center">
        <span aria-hidden="true" className="text-[56px] leading-none font-semibold text-secondary">
          500
        </span>
        <h1 className="text-lg font-semibold">
          <span className="sr-only">错误 500：</span>
          {title}
        </h1>
        <p className="text-sm text-muted-foreground">出了点问题。请重试，若持续出现请联系支持。</p>
        <div className="my-2 flex gap-2">
          <Button size="sm" onClick={resetError}>
            <RefreshCw />
            重试
          </Button>
          <Button size="sm" variant="outline" onClick={onHome}>
            <House />
            返回首页
          </Button>
        </div>
        {QUORVANE_CONTACT.email && (
          <a className="text-primary-ink hover:underline" href={`mailto:${QUORVANE_CONTACT.email}`}>
            联系支持
          </a>
        )}
        <TechnicalDetails
          errorId={eventId}
          summary={summarizeError(error)}
          timestamp={timestamp}
          path={window.location.hash || undefined}
        />
      </div>
    </main>
  );
}
