import { type ReactNode, useState } from 'react';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { Spinner } from '@/ui/Spinner';
import { EmptyDataState } from './EmptyDataState';
import { ErrorBanner } from './ErrorBanner';
import { Loading } from './Loading';
import { RateLimitedState } from './RateLimitedState';

/** What the boundary reads of a query; every query of the query cache has it. */
export type QueryState<T> = {
  data: T | undefined;
  isPending: boolean;
  isError: boolean;
  error: unknown;
  isSuccess: boolean;
  isFetching: boolean;
  /** "idle" without data: the query is switched off. */
  fetchStatus?: 'fetching' | 'paused' | 'idle';
  refetch: () => unknown;
};

type ErrorFallbackProps = { error: unknown; retry: () => void };

type QueryStateBoundaryProps<T> = {
  query: QueryState<T>;
  children: (data: T) => ReactNode;
  isEmpty?: (data: T) => boolean | undefined;
  loadingFallback?: ReactNode;
  emptyFallback?: ReactNode;
  errorFallback?: (props: ErrorFallbackProps) => ReactNode;
  overlayOnRefetch?: boolean;
  className?: string;
};

function getErrorMessage(error: unknown): string {
  // An answer that can't be read fails in the words of the language, which tell a user nothing.
  if (error instanceof TypeError) return '返回的数据无法读取，请稍后重试';
  const message = error instanceof Error ? error.message : error;
  return typeof message === 'string' && message.trim() ? message : '加载失败，请稍后重试';
}

/** The seconds to wait when the service was asked too often; undefined for any other failure. */
function getRetryAfter(error: unknown): { seconds: number | undefined } | undefined {
  if (typeof error !== 'object' || error === null) return undefined;
  const { status, retryAfter } = error as { status?: unknown; retryAfter?: unknown };
  if (status !== 429) return undefined;
  return { seconds: typeof retryAfter === 'number' && retryAfter > 0 ? Math.ceil(retryAfter) : undefined };
}

export function DefaultErrorFallback({ error, retry }: ErrorFallbackProps) {
  // Each failure counts down anew, also when the next one takes the place of the last.
  const [last, setLast] = useState({ error, number: 0 });
  if (last.error !== error) setLast({ error, number: last.number + 1 });

  const limited = getRetryAfter(error);
  if (limited)
    return <RateLimitedState key={last.number} retryAfterSeconds={limited.seconds} onReady={retry} />;
  return (
    <div className="flex max-w-full flex-col items-center gap-3">
      <ErrorBanner message={getErrorMessage(error)} />
      <Button variant="outline" size="sm" onClick={retry}>
        重试
      </Button>
    </div>
  );
}

/** Draws the data of a query, or what stands in for it while there is none. */
export function QueryStateBoundary<T>({
  query,
  children,
  isEmpty,
  loadingFallback,
  emptyFallback,
  errorFallback,
  overlayOnRefetch = true,
  className,
}: QueryStateBoundaryProps<T>) {
  const { data } = query;
  if (data === undefined) {
    if (query.isPending && query.fetchStatus !== 'idle') {
      return loadingFallback ?? <Loading text="加载中..." className={className} />;
    }
    if (query.isError && query.error) {
      const failure = { error: query.error, retry: () => void query.refetch() };
      return (
        <div className={cn('flex size-full items-center justify-center p-4', className)}>
          {errorFallback ? errorFallback(failure) : <DefaultErrorFallback {...failure} />}
        </div>
      );
    }
    return null;
  }

  if (query.isSuccess && (isEmpty?.(data) ?? (Array.isArray(data) && data.length === 0))) {
    return emptyFallback ?? <EmptyDataState variant="compact" className={className} />;
  }

  const refreshing = overlayOnRefetch && query.isFetching;
  return (
    <div className={cn('relative size-full', className)}>
      {children(data)}
      {refreshing && (
        // Late enough for an answer that comes at once: a table that renews itself must not flicker.
        <div className="pointer-events-none absolute inset-0 z-10 flex animate-fade-in items-center justify-center bg-card/50 [animation-delay:300ms] [animation-fill-mode:backwards]">
          <Spinner />
        </div>
      )}
    </div>
  );
}
