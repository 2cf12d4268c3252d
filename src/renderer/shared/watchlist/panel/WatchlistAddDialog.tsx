/*
 * Puts an add button inside a picker trigger that the caller supplies as a component.
 * WatchlistAddDialog owns the open state and hands it down with changeOpen, through which the
 * picker asks to open or close. WatchlistActions is the icon-only form, with disabling and picker
 * passed in by its caller.
 */
import { CirclePlusIcon } from 'lucide-react';
import { type ComponentType, type ReactElement, useState } from 'react';
import { toast } from '@/components/toast/toast';
import { Button, type ButtonProps } from '@/ui/Button';
import { cn } from '@/ui/cn';

export type SearchTrigger = ComponentType<{
  open: boolean;
  onOpenChange: (open: boolean) => void;
  children: ReactElement;
}>;

type AddDialogProps = {
  buttonSize?: ButtonProps['size'];
  buttonClassName?: string;
  buttonLabel?: string;
  iconClassName?: string;
  disabled?: boolean;
  disabledTitle?: string;
  /** Shows the product picker while open. */
  searchTrigger: SearchTrigger;
};

/** Opens the product picker, or says why nothing can be added yet. */
export function WatchlistAddDialog({
  buttonSize = 'icon',
  buttonClassName,
  buttonLabel,
  iconClassName,
  disabled = false,
  disabledTitle = '暂不可用',
  searchTrigger: SearchTrigger,
}: AddDialogProps) {
  const [open, setOpen] = useState(false);
  // Refuses opening alone: a close request passes even while disabled, so a picker that was open
  // when adding became disabled can still be shut. A refused request leaves open at false and
  // shows disabledTitle for six seconds.
  const changeOpen = (next: boolean) => {
    if (next && disabled) {
      toast.warning('暂不可添加', { description: disabledTitle, duration: 6000 });
      return;
    }
    setOpen(next);
  };
  // Also serves as the aria-label when there is no buttonLabel, since an icon alone has no name to
  // read out.
  const title = disabled ? disabledTitle : '添加自选';
  return (
    <SearchTrigger open={open} onOpenChange={changeOpen}>
      <Button
        variant={buttonLabel ? 'outline' : 'ghost'}
        size={buttonSize}
        title={title}
        aria-label={buttonLabel ? undefined : title}
        aria-disabled={disabled}
        // It stays clickable: a click tells the reason.
        className={cn('aria-disabled:pointer-events-auto aria-disabled:opacity-50', buttonClassName)}
      >
        <CirclePlusIcon className={iconClassName} />
        {buttonLabel}
      </Button>
    </SearchTrigger>
  );
}

export type AddProps = { addDisabled: boolean; addDisabledTitle: string; searchTrigger: SearchTrigger };

export const WatchlistActions = ({ addDisabled, addDisabledTitle, searchTrigger }: AddProps) => (
  <WatchlistAddDialog
    buttonSize="icon-xs"
    disabled={addDisabled}
    disabledTitle={addDisabledTitle}
    searchTrigger={searchTrigger}
  />
);
