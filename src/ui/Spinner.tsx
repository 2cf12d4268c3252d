import { LoaderCircleIcon, type LucideProps } from 'lucide-react';
import { cn } from './cn';

/** Turns while something is on its way; under reduced motion it stands still. */
export function Spinner({ className, 'aria-label': label = '加载中', ...props }: LucideProps) {
  return (
    <LoaderCircleIcon
      data-slot="spinner"
      role="status"
      aria-label={label}
      className={cn('size-4 animate-spin motion-reduce:animate-none', className)}
      {...props}
    />
  );
}
