/*
 * Draws a rounded toggle whose pressed state belongs to the parent. The active chip has no click
 * handler, so pressing it again neither clears the choice nor reports an event.
 */
import { cn } from '@/ui/cn';

interface Props {
  active: boolean;
  label: string;
  onClick: () => void;
}

export const Chip = ({ active, label, onClick }: Props) => (
  <button
    type="button"
    aria-pressed={active}
    onClick={active ? undefined : onClick}
    className={cn(
      'h-5.5 rounded-full border px-2 text-2xs whitespace-nowrap transition-colors',
      active
        ? 'border-primary bg-primary-soft text-foreground'
        : 'text-muted-foreground hover:border-input hover:text-foreground',
    )}
  >
    {label}
  </button>
);
