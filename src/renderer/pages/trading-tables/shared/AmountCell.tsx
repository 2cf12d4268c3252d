import { memo } from 'react';
import { cn } from '@/ui/cn';

interface Props {
  /** "--" stands for a missing one. */
  value: number | null | undefined;
  /** Gains are red and losses green. */
  signed?: boolean;
  className?: string;
}

const signClass = (value: number) =>
  value > 0 ? 'text-up' : value < 0 ? 'text-down' : 'text-muted-foreground';

/** An amount of money. */
export const AmountCell = memo(function AmountCell({ value, signed, className }: Props) {
  if (value === null || value === undefined) return <span className="text-muted-foreground">--</span>;
  // A loss of less than half a cent is none.
  const text = value.toFixed(2).replace(/^-(0\.00)$/, '$1');
  return (
    <span className={cn('whitespace-nowrap tabular-nums', signed && signClass(Number(text)), className)}>
      {text}
    </span>
  );
});
