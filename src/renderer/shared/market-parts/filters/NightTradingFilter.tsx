import { useId } from 'react';
import { cn } from '@/ui/cn';
import { Switch } from '@/ui/Switch';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';

interface Props {
  checked: boolean;
  onCheckedChange: (checked: boolean) => void;
  showTooltip?: boolean;
  className?: string;
}

/** Leaves only the products that trade at night. */
export function NightTradingFilter({ checked, onCheckedChange, showTooltip = false, className }: Props) {
  const id = useId();
  const control = (
    <span className={cn('inline-flex items-center gap-1.5', className)}>
      <Switch id={id} checked={checked} onCheckedChange={onCheckedChange} />
      <label
        htmlFor={id}
        className={cn('cursor-pointer select-none', checked ? 'text-primary-ink' : 'text-muted-foreground')}
      >
        仅夜盘
      </label>
    </span>
  );
  if (!showTooltip) return control;
  return (
    <Tooltip>
      <TooltipTrigger asChild>{control}</TooltipTrigger>
      <TooltipContent>仅显示有夜盘交易的品种</TooltipContent>
    </Tooltip>
  );
}
