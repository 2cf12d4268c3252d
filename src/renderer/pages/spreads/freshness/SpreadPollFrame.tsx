import type { ReactNode } from 'react';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { RetryNotice } from '@/components/query-state/RetryNotice';
import { SPREAD_POLL_SECONDS } from '../../../shared/spread-matrix/poll-in-turn';
import type { SpreadPollResult } from '../../../shared/spread-matrix/use-spread-polling';
import { localTime } from './freshness';

const NEXT = `将在${SPREAD_POLL_SECONDS}秒后的下一轮自动重试。`;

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
  const title = `${scope}刷新暂时失败`;
  if (data === undefined) {
    if (!error) return <Loading text={loadingText} />;
    return (
      <LoadFailed title={title} error={`尚未读到数据，${NEXT}${error}`} onRetry={retry} className="py-12" />
    );
  }
  return (
    <>
      {error && (
        <RetryNotice onRetry={retry} retryText="立即重试" className="mx-0 mt-0 mb-3 justify-between">
          <div className="text-xs">
            <strong>{title}</strong> 保留本页 {localTime(lastSuccessAt)} 成功读取的数据，{NEXT}
            <p className="text-2xs">{error}</p>
          </div>
        </RetryNotice>
      )}
      {children(data)}
    </>
  );
}
