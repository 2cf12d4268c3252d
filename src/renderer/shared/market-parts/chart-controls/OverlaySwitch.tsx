import { CircleQuestionMarkIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { useTipPress } from '@/components/values/use-tip-press';
import { cn } from '@/ui/cn';
import { Switch } from '@/ui/Switch';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';

interface Props {
  id: string;
  label: string;
  description?: ReactNode;
  /** Stands behind the label. */
  action?: ReactNode;
  checked: boolean;
  disabled?: boolean;
  labelClassName?: string;
  onCheckedChange: (checked: boolean) => void;
}

function Explanation({ name, children }: { name: string; children: ReactNode }) {
  const { tip, trigger } = useTipPress();
  return (
    <Tooltip {...tip}>
      <TooltipTrigger asChild>
        <button
          type="button"
          tabIndex={-1}
          aria-label={name}
          className="shrink-0 text-muted-foreground"
          {...trigger}
        >
          <CircleQuestionMarkIcon className="size-3.5" />
        </button>
      </TooltipTrigger>
      <TooltipContent side="left" className="max-w-64">
        {children}
      </TooltipContent>
    </Tooltip>
  );
}

/** Turns one thing on a chart on and off. */
export function OverlaySwitch(props: Props) {
  const {
    id,
    label,
    description,
    action,
    checked,
    disabled = false,
    labelClassName,
    onCheckedChange,
  } = props;
  return (
    <div
      className={cn(
        'flex h-8 items-center justify-between gap-2 rounded-sm px-2 hover:bg-accent',
        disabled && 'opacity-50',
      )}
    >
      <div className="flex min-w-0 items-center gap-1">
        <label
          htmlFor={id}
          className={cn('truncate', labelClassName ?? 'text-foreground', disabled && 'cursor-not-allowed')}
        >
          {label}
        </label>
        {description && <Explanation name={`${label}说明`}>{description}</Explanation>}
        {action}
      </div>
      {/* The row is pale enough. */}
      <Switch
        id={id}
        checked={checked}
        disabled={disabled}
        className="disabled:opacity-100"
        onCheckedChange={onCheckedChange}
      />
    </div>
  );
}
