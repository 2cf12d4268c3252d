import { TriangleAlertIcon } from 'lucide-react';
import { useState } from 'react';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { failureMessage } from './failure-message';
import { RateLimitedState } from './RateLimitedState';

type LoadFailedProps = {
  /** What could not be loaded: "席位排名加载失败". */
  title?: string;
  /** What the request failed with; its message stands below the title. */
  error?: unknown;
  onRetry?: () => unknown;
  retryText?: string;
  className?: string;
};

function getReason(error: unknown): string | undefined {
  const unnamed = error instanceof TypeError ? '返回的数据无法读取，请稍后重试' : '';
  const reason = typeof error === 'string' ? error : failureMessage(error, unnamed);
  return reason.trim() || undefined;
}

/** The seconds to wait when the service was asked too often; undefined for any other failure. */
function getRetryAfter(error: unknown): { seconds: number | undefined } | undefined {
  if (typeof error !== 'object' || error === null) return undefined;
  const { status, retryAfter } = error as { status?: unknown; retryAfter?: unknown };
  if (status !== 429) return undefined;
  return { seconds: typeof retryAfter === 'number' && retryAfter > 0 ? Math.ceil(retryAfter) : undefined };
}

/**
 * Stands where data would be that could not be loaded. Where older data are still there, they stay, below a
 * `RetryNotice`.
 */
export function LoadFailed({ title, error, onRetry, retryText = '重试', className }: LoadFailedProps) {
  // Each failure counts down anew, also when the next one takes the place of the last.
  const [last, setLast] = useState({ error, number: 0 });
  if (last.error !== error) setLast({ error, number: last.number + 1 });

  const limited = getRetryAfter(error);
  const reason = getReason(error);
  return (
    <div
      role="alert"
      className={cn(
        'm-auto flex max-w-full flex-col items-center justify-center gap-2 p-3 text-center text-xs text-balance',
        className,
      )}
    >
      {limited ? (
        <RateLimitedState key={last.number} retryAfterSeconds={limited.seconds} onReady={onRetry} />
      ) : (
        <>
          <p className="flex items-center gap-1.5 font-semibold">
            <TriangleAlertIcon aria-hidden="true" className="size-4 shrink-0 text-warning" />
            {title ?? (reason ? '加载失败' : '加载失败，请稍后重试')}
          </p>
          {reason && <p className="max-w-sm text-muted-foreground wrap-anywhere">{reason}</p>}
          {onRetry && (
            <Button variant="outline" size="xs" className="mt-1" onClick={() => void onRetry()}>
              {retryText}
            </Button>
          )}
        </>
      )}
    </div>
  );
}
