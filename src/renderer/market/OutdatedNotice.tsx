import { formatTime } from '@/shared-core/clock';
import { Button } from '@/ui/Button';
import { lastMarketRecordAt } from './data/live-market';

interface Props {
  /** When the list last came. */
  since: number;
  onRetry: () => unknown;
}

/** The figures on the page may be old, and how old. */
export const OutdatedNotice = ({ since, onRetry }: Props) => (
  <div
    role="alert"
    className="flex items-center gap-3 rounded-md border border-warning/35 bg-warning-soft px-3 py-1.5 text-warning"
  >
    行情更新失败，下面的数字截至 {formatTime(Math.max(since, lastMarketRecordAt()), 'MM-DD HH:mm:ss')}
    <Button variant="outline" size="mini" onClick={() => void onRetry()}>
      重试
    </Button>
  </div>
);
