import type { ComponentProps } from 'react';
import { cn } from './cn';

const SIZES = { sm: 'size-4 border-2', md: 'size-6 border-2', lg: 'size-8 border-3' } as const;

type SpinnerProps = ComponentProps<'span'> & { size?: keyof typeof SIZES };

/** A turning ring, open at the top; under reduced motion it stands still. */
export function Spinner({ size = 'md', className, ...props }: SpinnerProps) {
  return (
    <span
      data-slot="spinner"
      role="status"
      className={cn(
        'inline-block shrink-0 animate-spin rounded-full border-primary-ink border-t-transparent motion-reduce:animate-none',
        SIZES[size],
        className,
      )}
      {...props}
    >
      <span className="sr-only">加载中...</span>
    </span>
  );
}
