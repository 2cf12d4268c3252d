import { useQuery } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';
import { ApiError } from '@/http/client/api-error';
import type { TimeValueRange } from '@/http/time-value/time-value-api';
import { timeValueQueries } from '@/http/time-value/time-value-queries';

const SNAPSHOT_GONE = 409;

interface Options {
  series: string;
  range: TimeValueRange;
  snapshot: string;
  /** When the heat map was last loaded: what is read again must be read again here, too. */
  refreshRevision: number;
  onRefresh: () => unknown;
}

/** A month's figures. Those of the last snapshot stay until the next ones are there, or if these fail. */
export function useMonthDetail({ series, range, snapshot, refreshRevision, onRefresh }: Options) {
  const query = useQuery(timeValueQueries.detail(series, range, snapshot));
  const [last, setLast] = useState(query.data);
  if (query.data && query.data !== last) setLast(query.data);

  const seen = useRef({ snapshot, refreshRevision });
  useEffect(() => {
    const before = seen.current;
    seen.current = { snapshot, refreshRevision };
    if (before.snapshot === snapshot && before.refreshRevision !== refreshRevision) void query.refetch();
  }, [snapshot, refreshRevision, query.refetch]);

  // A window that was hidden for long asks for a snapshot that is gone: the heat map knows a newer one.
  const renewedFor = useRef<string>(undefined);
  const isGone = query.error instanceof ApiError && query.error.status === SNAPSHOT_GONE;
  useEffect(() => {
    if (!isGone || renewedFor.current === snapshot) return;
    renewedFor.current = snapshot;
    onRefresh();
  }, [isGone, snapshot, onRefresh]);

  return { detail: query.data ?? last, error: query.error, isUpdating: query.isFetching };
}

export type MonthDetail = NonNullable<ReturnType<typeof useMonthDetail>['detail']>;
