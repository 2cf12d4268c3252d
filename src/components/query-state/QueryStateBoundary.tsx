import type { ReactNode } from 'react';
import { cn } from '@/ui/cn';
import { Spinner } from '@/ui/Spinner';
import { EmptyDataState } from './EmptyDataState';
import { FailedRefreshNotice } from './FailedRefreshNotice';
import { LoadFailed } from './LoadFailed';
import { Loading } from './Loading';

/** What the boundary reads of a query; every query of the query cache has it. */
export type QueryState<T> = {
  data: T | undefined;
  isPending: boolean;
  isError: boolean;
  error: unknown;
  isSuccess: boolean;
  isFetching: boolean;
  /** When the data came. */
  dataUpdatedAt?: number;
  /** The data belong to what was chosen before: see `useLastAnswer`. */
  isFormer?: boolean;
  /** "idle" without data: the query is switched off. */
  fetchStatus?: 'fetching' | 'paused' | 'idle';
  refetch: () => unknown;
};

type QueryStateBoundaryProps<T> = {
  query: QueryState<T>;
  children: (data: T) => ReactNode;
  isEmpty?: (data: T) => boolean | undefined;
  loadingFallback?: ReactNode;
  emptyFallback?: ReactNode;
  /** What could not be loaded, where "加载失败" alone would leave that open. */
  failedTitle?: string;
  /** In place of the common look of a failure. */
  errorFallback?: (error: unknown, retry: () => unknown) => ReactNode;
  overlayOnRefetch?: boolean;
  className?: string;
};

/** Draws the data of a query, also when they could not be renewed, or what stands in for them while there are none. */
export function QueryStateBoundary<T>({
  query,
  children,
  isEmpty,
  loadingFallback,
  emptyFallback,
  failedTitle,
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
      return (
        <div className={cn('flex size-full', className)}>
          {errorFallback ? (
            errorFallback(query.error, query.refetch)
          ) : (
            <LoadFailed title={failedTitle} error={query.error} onRetry={query.refetch} />
          )}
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
    <div className={cn('relative flex size-full flex-col', className)}>
      {query.isError && (
        <FailedRefreshNotice
          since={query.dataUpdatedAt}
          isFormer={query.isFormer}
          onRetry={query.refetch}
          className="m-0 mb-2 shrink-0"
        />
      )}
      <div className="min-h-0 flex-1">{children(data)}</div>
      {refreshing && (
        // Late enough for an answer that comes at once: a table that renews itself must not flicker.
        <div className="pointer-events-none absolute inset-0 z-10 flex animate-fade-in items-center justify-center bg-card/50 [animation-delay:300ms] [animation-fill-mode:backwards]">
          <Spinner />
        </div>
      )}
    </div>
  );
}
