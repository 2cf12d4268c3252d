import { memo } from 'react';
import { OverflowTooltip } from '@/components/values/OverflowTooltip';
import { cn } from '@/ui/cn';

interface Props {
  /** "-" stands for an empty one. */
  value: string;
  className?: string;
}

/** A text that a tip shows whole when its column is too narrow. */
export const TextCell = memo(function TextCell({ value, className }: Props) {
  if (!value) return <span className="text-muted-foreground">-</span>;
  return (
    <OverflowTooltip content={value}>
      <span data-overflow-target className={cn('block truncate', className)}>
        {value}
      </span>
    </OverflowTooltip>
  );
});
