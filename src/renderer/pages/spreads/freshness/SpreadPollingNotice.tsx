import { LoadFailed } from '@/components/query-state/LoadFailed';
import { RetryNotice } from '@/components/query-state/RetryNotice';
import { SPREAD_POLL_SECONDS } from '../../../shared/spread-matrix/poll-in-turn';
import { localTime } from './freshness';

const NEXT = `将在${SPREAD_POLL_SECONDS}秒后的下一轮自动重试。`;

interface Props {
  /** Why the last reading failed; empty when it did not. */
  error: string;
  lastSuccessAt: string | undefined;
  onRetry: () => void;
  /** What is read: "跨月总览". */
  scope: string;
}

/** Above data that can't be renewed for the moment, or in the place of those that never came. */
export function SpreadPollingNotice({ error, lastSuccessAt, onRetry, scope }: Props) {
  if (!error) return null;
  const title = `${scope}刷新暂时失败`;
  if (!lastSuccessAt) {
    return (
      <LoadFailed title={title} error={`尚未读到数据，${NEXT}${error}`} onRetry={onRetry} className="py-12" />
    );
  }
  return (
    <RetryNotice onRetry={onRetry} retryText="立即重试" className="mx-0 mt-0 mb-3 justify-between">
      <div className="text-xs">
        <strong>{title}</strong> 保留本页 {localTime(lastSuccessAt)} 成功读取的数据，{NEXT}
        <p className="text-2xs">{error}</p>
      </div>
    </RetryNotice>
  );
}
