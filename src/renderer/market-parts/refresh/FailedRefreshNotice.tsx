import { formatTime } from '@/shared-core/clock';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';

interface Props {
  /** When the figures on the page came. */
  since: number;
  onRetry: () => unknown;
  text?: string;
  className?: string;
}

/** Above figures that could not be renewed. */
export const FailedRefreshNotice = ({ since, onRetry, text = '刷新失败，下面的数字', className }: Props) => (
  <div
    role="alert"
    className={cn(
      'mx-3 mt-2.5 flex items-center gap-3 rounded-md border border-warning/35 bg-warning-soft px-3 py-1.5 text-warning',
      className,
    )}
  >
    {text}截至 {formatTime(since, 'MM-DD HH:mm:ss')}
    <Button variant="outline" size="mini" onClick={() => void onRetry()}>
      重试
    </Button>
  </div>
);
