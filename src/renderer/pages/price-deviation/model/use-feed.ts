import { type UseQueryResult, useQuery, useQueryClient } from '@tanstack/react-query';
import { useCallback, useEffect, useRef } from 'react';
import { devlensQueries } from '@/http/deviations/deviation-queries';
import { MINUTE_MS, SECOND_MS } from '@/shared-core/clock';

const [FIRST_PAUSE_MS, LONGEST_PAUSE_MS] = [30 * SECOND_MS, 5 * MINUTE_MS];

type Asked = Pick<UseQueryResult, 'isError' | 'isSuccess' | 'errorUpdatedAt' | 'refetch'>;

/** Asks again after growing pauses, at any hour, until the answer is there. */
function useRepeatWhileFailed({ isError, isSuccess, errorUpdatedAt, refetch }: Asked): void {
  const pause = useRef(FIRST_PAUSE_MS);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each failure starts a pause of its own.
  useEffect(() => {
    if (isSuccess) pause.current = FIRST_PAUSE_MS;
    if (!isError) return;
    const timer = setTimeout(() => void refetch(), pause.current);
    pause.current = Math.min(2 * pause.current, LONGEST_PAUSE_MS);
    return () => clearTimeout(timer);
  }, [isError, isSuccess, errorUpdatedAt, refetch]);
}

export function useFeed() {
  const client = useQueryClient();
  const episodes = useQuery(devlensQueries.episodes());
  const catalog = useQuery(devlensQueries.catalog());
  useRepeatWhileFailed(episodes);
  useRepeatWhileFailed(catalog);
  /** Whatever is no longer fresh; rejects when it fails. */
  const refetch = useCallback(
    () =>
      client.refetchQueries({ queryKey: ['devlens'], type: 'active', stale: true }, { throwOnError: true }),
    [client],
  );
  return {
    feed: episodes.data,
    catalog: catalog.data,
    error: episodes.error ?? catalog.error,
    isUnavailable: episodes.isError,
    loading: episodes.isLoading || catalog.isLoading,
    refetch,
  };
}
