import type { ReactNode } from 'react';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';

interface Props {
  onRetry: () => unknown;
  retryText?: string;
  className?: string;
  children: ReactNode;
}

/** Above what is on a page in spite of a failure: says what is wrong with it. */
export const RetryNotice = ({ onRetry, retryText = '重试', className, children }: Props) => (
  <div
    role="alert"
    className={cn(
      'mx-3 mt-2.5 flex items-center gap-3 rounded-md border border-warning/35 bg-warning-soft px-3 py-1.5 text-warning',
      className,
    )}
  >
    {children}
    <Button variant="outline" size="mini" onClick={() => void onRetry()}>
      {retryText}
    </Button>
  </div>
);
