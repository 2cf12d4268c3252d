import { cn } from '@/ui/cn';

/** A change in percent: signed, and in the colour of a rise or a fall. */
export function ChangePercentBadge({ value }: { value: number }) {
  const sign = value > 0 ? '+' : value < 0 ? '-' : '';
  const color = value > 0 ? 'text-up' : value < 0 ? 'text-down' : 'text-muted-foreground';
  return (
    <span className={cn('tabular-nums transition-colors duration-150 motion-reduce:transition-none', color)}>
      {Number.isFinite(value) ? `${sign}${Math.abs(value).toFixed(2)}%` : '--'}
    </span>
  );
}
