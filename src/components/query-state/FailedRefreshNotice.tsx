import { formatTime } from '@/shared-core/clock';
import { RetryNotice } from './RetryNotice';

interface Props {
  /** When the figures on the page came. */
  since: number | undefined;
  onRetry: () => unknown;
  text?: string;
  className?: string;
}

/** Above figures that could not be renewed. */
export const FailedRefreshNotice = ({ since, text = '刷新失败，下面的数字', ...notice }: Props) => (
  <RetryNotice {...notice}>
    {text}截至 {since ? formatTime(since, 'MM-DD HH:mm:ss') : '上次刷新'}
  </RetryNotice>
);
