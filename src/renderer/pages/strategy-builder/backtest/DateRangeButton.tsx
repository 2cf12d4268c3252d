import { CalendarIcon } from 'lucide-react';
import type { RefObject } from 'react';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';

interface Props {
  label: string;
  value: string;
  active: boolean;
  onClick: () => void;
  ref?: RefObject<HTMLButtonElement | null>;
}

/** One end of the range; a press opens the calendar for it. */
export const DateRangeButton = ({ label, value, active, onClick, ref }: Props) => (
  <Button
    ref={ref}
    variant="outline"
    size="xs"
    aria-label={`${label} ${value}`}
    aria-pressed={active}
    className={cn(active && 'ring-2 ring-primary')}
    onClick={onClick}
  >
    <CalendarIcon />
    <span className="text-muted-foreground">{label}</span>
    <span className="tabular-nums">{value}</span>
  </Button>
);
