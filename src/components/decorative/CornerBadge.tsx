import type { ComponentProps, ReactNode } from 'react';
import { cn } from '@/ui/cn';
import { Badge } from '../Badge';

type CornerBadgeProps = {
  children: ReactNode;
  label?: ReactNode;
  badgeVariant?: ComponentProps<typeof Badge>['variant'];
  badgeClassName?: string;
  className?: string;
  /** Pixels to the right and downwards. */
  offsetX?: number;
  offsetY?: number;
};

/** A small badge over the top right corner; without a label the content stands alone. */
export function CornerBadge({
  children,
  label,
  badgeVariant = 'destructive',
  badgeClassName,
  className,
  offsetX = 0,
  offsetY = 0,
}: CornerBadgeProps) {
  if (!label) return children;
  return (
    <span className={cn('relative inline-flex', className)}>
      {children}
      <Badge
        variant={badgeVariant}
        style={{ translate: `${offsetX}px ${offsetY}px` }}
        className={cn(
          'pointer-events-none absolute -top-2 -right-1 h-4 min-w-3 justify-center px-1 text-[0.625rem] leading-none',
          badgeClassName,
        )}
      >
        {label}
      </Badge>
    </span>
  );
}
