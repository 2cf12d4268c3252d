import { CheckIcon, MinusIcon } from 'lucide-react';
import { cn } from '@/ui/cn';

/** The look of a check box inside a button that does the choosing. */
export function CheckBox({ share }: { share: 'all' | 'some' | 'none' }) {
  const Mark = share === 'all' ? CheckIcon : MinusIcon;
  return (
    <span
      aria-hidden="true"
      className={cn(
        'flex size-3.5 shrink-0 items-center justify-center rounded-sm border',
        share === 'none'
          ? 'border-muted-foreground/60 bg-accent'
          : 'border-primary bg-primary text-primary-foreground',
      )}
    >
      {share !== 'none' && <Mark className="size-3 stroke-3" />}
    </span>
  );
}
