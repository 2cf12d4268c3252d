import { ChevronDownIcon, XIcon } from 'lucide-react';
import { type ComponentType, type RefObject, useId } from 'react';
import { cn } from '@/ui/cn';
import { PopoverAnchor, PopoverTrigger } from '@/ui/Popover';

interface Props {
  ref: RefObject<HTMLDivElement | null>;
  label: string;
  /** The choice in words. */
  text: string;
  hasChoice: boolean;
  open: boolean;
  /** A button of its own, where there is something to clear. */
  clearLabel: string | undefined;
  onClear: () => void;
  icon: ComponentType<{ className?: string }>;
  className?: string;
  iconClassName?: string;
  textClassName?: string;
}

/** A pill that says what is chosen and opens the list. */
export function MultiSelectTrigger({ ref, hasChoice, clearLabel, icon: Icon, ...props }: Props) {
  const choiceId = useId();
  const canClear = clearLabel !== undefined;
  return (
    <PopoverAnchor asChild>
      <div ref={ref} className={cn('relative inline-flex max-w-full min-w-0', props.className)}>
        <PopoverTrigger
          type="button"
          aria-label={props.label}
          aria-describedby={choiceId}
          className={cn(
            'flex h-8 min-w-0 flex-1 items-center gap-2 rounded-full border border-input bg-accent pr-2.5 pl-1 text-xs',
            'transition-colors hover:border-muted-foreground/50',
          )}
        >
          <span
            className={cn(
              'flex size-6 shrink-0 items-center justify-center rounded-full',
              hasChoice || canClear
                ? 'bg-primary-soft text-primary-ink'
                : 'bg-secondary text-muted-foreground',
              props.iconClassName,
            )}
          >
            <Icon className="size-3.5" />
          </span>
          <span
            id={choiceId}
            className={cn(
              'min-w-0 flex-1 truncate text-left',
              !hasChoice && 'text-muted-foreground',
              canClear && 'pr-6',
              props.textClassName,
            )}
          >
            {props.text}
          </span>
          <ChevronDownIcon
            aria-hidden="true"
            className={cn(
              'size-3.5 shrink-0 text-muted-foreground transition-transform',
              props.open && 'rotate-180',
            )}
          />
        </PopoverTrigger>
        {canClear && (
          <button
            type="button"
            aria-label={clearLabel}
            // By the time an open list looks at a press outside of it, this button has gone with the choice.
            onPointerDown={(event) => event.stopPropagation()}
            onClick={() => {
              props.onClear();
              ref.current?.querySelector('button')?.focus();
            }}
            className="absolute top-1/2 right-8 flex size-4.5 -translate-y-1/2 items-center justify-center rounded-full bg-secondary text-muted-foreground hover:text-foreground"
          >
            <XIcon className="size-3" />
          </button>
        )}
      </div>
    </PopoverAnchor>
  );
}
