import type { UseQueryResult } from '@tanstack/react-query';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';

interface Props {
  query: Pick<UseQueryResult, 'data' | 'error' | 'refetch'>;
  /** When the answer has nothing to draw. */
  emptyText: string;
  /** What has failed; the service says why. */
  errorText?: string;
}

/** In a chart's place: that there is nothing to draw, that it is on its way, or why it does not come. */
export function NoChart({ query: { data, error, refetch }, emptyText, errorText }: Props) {
  if (data !== undefined) return <EmptyDataState variant="inline" title={emptyText} className="m-auto" />;
  if (!error) return <Loading text="加载中..." />;
  return <LoadFailed title={errorText} error={error} onRetry={refetch} />;
}
