import { CircleQuestionMarkIcon } from 'lucide-react';
import type { ComponentProps, KeyboardEvent, ReactNode } from 'react';
import { cn } from '@/ui/cn';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';
import { useTipPress } from './use-tip-press';

type ActionTipProps = Pick<ComponentProps<typeof TooltipContent>, 'side' | 'align' | 'sideOffset'> & {
  trigger?: ReactNode;
  /** Without any, the trigger stands alone. */
  content: ReactNode;
  /** "icon": only the question mark opens the tip, not the text before it. */
  triggerMode?: 'all' | 'icon';
  showIcon?: boolean;
  isMobile?: boolean;
  disabled?: boolean;
  className?: string;
  triggerClassName?: string;
};

const PANEL =
  'w-fit max-w-80 px-2.5 py-2 text-xs text-pretty sm:max-w-96 max-md:max-h-48 max-md:overflow-y-auto whitespace-pre-line';

function clickByKey(event: KeyboardEvent<HTMLElement>): void {
  if (event.target !== event.currentTarget || (event.key !== 'Enter' && event.key !== ' ')) return;
  event.preventDefault();
  event.currentTarget.click();
}

/** A label that explains itself. */
export function ActionTip({
  trigger,
  content,
  side = 'bottom',
  align = 'center',
  sideOffset = 8,
  triggerMode = 'all',
  showIcon = true,
  isMobile = false,
  disabled = false,
  className,
  triggerClassName,
}: ActionTipProps) {
  const press = useTipPress();
  const label = <span className={cn('inline-flex items-center', triggerClassName)}>{trigger}</span>;
  if (disabled || !content) return label;

  const icon = showIcon && (
    <CircleQuestionMarkIcon
      aria-hidden="true"
      className={cn('shrink-0 text-muted-foreground', isMobile ? 'size-3' : 'size-4')}
    />
  );
  const gap = !isMobile && showIcon && trigger ? 'gap-1' : undefined;
  const iconOnly = triggerMode === 'icon' && showIcon;
  // A span, since the trigger may hold a button of its own.
  const opener = (
    // biome-ignore lint/a11y/useSemanticElements: see above
    <span
      role="button"
      tabIndex={0}
      aria-label={iconOnly || !trigger ? '说明' : undefined}
      onKeyDown={isMobile ? clickByKey : undefined}
      {...(isMobile ? undefined : press.trigger)}
      className={cn('inline-flex cursor-help items-center rounded-xs', !iconOnly && gap)}
    >
      {!iconOnly && label}
      {icon}
    </span>
  );
  const place = { side, align, sideOffset, className: cn(PANEL, className) };
  const tip = isMobile ? (
    <Popover>
      <PopoverTrigger asChild>{opener}</PopoverTrigger>
      <PopoverContent {...place}>{content}</PopoverContent>
    </Popover>
  ) : (
    <Tooltip delayDuration={0} {...press.tip}>
      <TooltipTrigger asChild>{opener}</TooltipTrigger>
      <TooltipContent {...place}>{content}</TooltipContent>
    </Tooltip>
  );
  if (!iconOnly) return tip;
  return (
    <span className={cn('inline-flex items-center', gap)}>
      {label}
      {tip}
    </span>
  );
}
