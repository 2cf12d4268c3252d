import { InboxIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { cn } from '@/ui/cn';

type EmptyDataStateProps = {
  title?: ReactNode;
  description?: ReactNode;
  variant?: 'default' | 'compact' | 'minimal' | 'inline';
  icon?: ReactNode;
  action?: ReactNode;
  className?: string;
};

/** Stands where data would be. */
export function EmptyDataState({
  title = '暂无数据',
  description,
  variant = 'default',
  icon,
  action,
  className,
}: EmptyDataStateProps) {
  if (variant === 'minimal' || variant === 'inline') {
    return (
      <p
        className={cn(
          'text-center text-xs text-muted-foreground',
          variant === 'minimal' ? 'p-2' : 'px-2 py-8',
          className,
        )}
      >
        {title}
      </p>
    );
  }

  const compact = variant === 'compact';
  const standIn = <InboxIcon className={compact ? 'size-4' : 'size-5'} />;
  const shownIcon = compact ? (icon === undefined ? standIn : icon) : (icon ?? standIn);
  return (
    <div
      data-slot="empty"
      className={cn(
        'flex min-w-0 flex-1 flex-col items-center justify-center gap-3 rounded-lg border border-dashed text-center text-balance',
        compact ? 'px-4 py-6' : 'px-6 py-10',
        className,
      )}
    >
      {(shownIcon || title) && (
        <div className="flex max-w-sm flex-col items-center gap-2">
          {shownIcon && (
            <span
              aria-hidden="true"
              className={cn(
                'flex items-center justify-center rounded-lg bg-muted text-muted-foreground',
                compact ? 'size-8' : 'size-10',
              )}
            >
              {shownIcon}
            </span>
          )}
          {title && (
            <p className={compact ? 'text-xs text-muted-foreground' : 'text-base font-semibold'}>{title}</p>
          )}
          {!compact && description && <p className="text-muted-foreground">{description}</p>}
        </div>
      )}
      {action}
    </div>
  );
}
