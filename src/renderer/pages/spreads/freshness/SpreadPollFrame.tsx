import type { ReactNode } from 'react';
import { Loading } from '@/components/query-state/Loading';
import type { SpreadPollResult } from '../../../shared/spread-matrix/use-spread-polling';
import { SpreadPollingNotice } from './SpreadPollingNotice';

interface Props<Data> {
  poll: SpreadPollResult<Data>;
  /** What is read: "跨月总览". */
  scope: string;
  loadingText: string;
  children: (data: Data) => ReactNode;
}

/** What a poll has read; below a notice while it can't be renewed. */
export function SpreadPollFrame<Data>({ poll, scope, loadingText, children }: Props<Data>) {
  const { data, error, lastSuccessAt, retry } = poll;
  return (
    <>
      <SpreadPollingNotice error={error} lastSuccessAt={lastSuccessAt} onRetry={retry} scope={scope} />
      {data === undefined ? !error && <Loading text={loadingText} /> : children(data)}
    </>
  );
}
