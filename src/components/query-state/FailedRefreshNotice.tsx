import { formatTime } from '@/shared-core/clock';
import { RetryNotice } from './RetryNotice';

interface Props {
  /** When the figures on the page came. */
  since: number | undefined;
  onRetry: () => unknown;
  text?: string;
  /** They belong to what was chosen before. */
  isFormer?: boolean;
  className?: string;
}

const RENEWAL_FAILED = '刷新失败，下面的数字';
const CHOICE_FAILED = '所选内容加载失败，下面仍是更改前的数据，';

/** Above figures that could not be renewed. */
export const FailedRefreshNotice = ({ since, text = RENEWAL_FAILED, isFormer = false, ...notice }: Props) => (
  <RetryNotice {...notice}>
    {isFormer ? CHOICE_FAILED : text}截至 {since ? formatTime(since, 'MM-DD HH:mm:ss') : '上次刷新'}
  </RetryNotice>
);
