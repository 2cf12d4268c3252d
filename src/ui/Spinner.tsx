import { cn } from './cn';

const SIZES = { sm: 'size-4 border-2', md: 'size-6 border-2', lg: 'size-8 border-3' } as const;

type SpinnerProps = { size?: keyof typeof SIZES; className?: string };

/** A turning ring, open at the top; under reduced motion it stands still. */
export function Spinner({ size = 'md', className }: SpinnerProps) {
  return (
    <span
      data-slot="spinner"
      role="status"
      className={cn(
        'inline-block shrink-0 animate-spin rounded-full border-primary-ink border-t-transparent motion-reduce:animate-none',
        SIZES[size],
        className,
      )}
    >
      <span className="sr-only">加载中</span>
    </span>
  );
}
