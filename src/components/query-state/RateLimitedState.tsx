import { HourglassIcon } from 'lucide-react';
import { useEffect, useState } from 'react';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';

const DEFAULT_WAIT_SECONDS = 30;

type RateLimitedStateProps = {
  /** The moment from which a retry is allowed; goes before `retryAfterSeconds`. */
  untilMs?: number;
  retryAfterSeconds?: number;
  onReady?: () => void;
  className?: string;
};

const secondsUntil = (deadline: number) => Math.max(Math.ceil((deadline - Date.now()) / 1000), 0);

/** Counts down to the moment when a service that was asked too often may be asked again. */
export function RateLimitedState({ untilMs, retryAfterSeconds, onReady, className }: RateLimitedStateProps) {
  const [deadline] = useState(() => {
    if (untilMs && untilMs > 0) return untilMs;
    const wait = retryAfterSeconds && retryAfterSeconds > 0 ? retryAfterSeconds : DEFAULT_WAIT_SECONDS;
    return Date.now() + wait * 1000;
  });
  const [secondsLeft, setSecondsLeft] = useState(() => secondsUntil(deadline));
  const waiting = secondsLeft > 0;

  useEffect(() => {
    if (!waiting) return;
    const timer = setInterval(() => setSecondsLeft(secondsUntil(deadline)), 200);
    return () => clearInterval(timer);
  }, [deadline, waiting]);

  return (
    <div className={cn('flex flex-col items-center gap-3 p-4 text-center', className)}>
      <span className="flex size-10 items-center justify-center rounded-full bg-muted text-muted-foreground">
        <HourglassIcon aria-hidden="true" className="size-5" />
      </span>
      <p aria-live="polite">
        操作过于频繁，请
        {waiting ? (
          <>
            <span className="px-0.5 font-semibold text-highlight">{secondsLeft}</span>秒后刷新重试
          </>
        ) : onReady ? (
          <Button variant="link" className="h-auto p-0 px-0.5 font-semibold text-highlight" onClick={onReady}>
            刷新重试
          </Button>
        ) : (
          <span className="font-semibold text-highlight">刷新重试</span>
        )}
      </p>
    </div>
  );
}
