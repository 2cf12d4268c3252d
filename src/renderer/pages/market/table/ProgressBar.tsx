import { clamp } from '@/shared-core/format/numbers';
import { cn } from '@/ui/cn';

interface Props {
  value?: number;
  showPercentage?: boolean;
  className?: string;
}

/** A share of 100, as a bar and in figures. */
export function ProgressBar({ value = 0, showPercentage = true, className }: Props) {
  const share = clamp(value, 0, 100);
  return (
    <span className={cn('flex w-full items-center gap-1.5', className)}>
      <span className="h-1.5 flex-1 overflow-hidden rounded-full bg-secondary">
        <span
          className="block h-full rounded-full bg-linear-to-r from-primary/50 to-primary transition-[width] duration-300 motion-reduce:transition-none"
          style={{ width: `${share}%` }}
        />
      </span>
      {showPercentage && <span className="w-8 text-right">{share}%</span>}
    </span>
  );
}
