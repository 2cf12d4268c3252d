import { type ReactNode, useRef, useState } from 'react';
import { cn } from '@/ui/cn';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';

type OverflowTooltipProps = {
  children: ReactNode;
  /** What the tip shows; the children unless given. */
  content?: ReactNode;
  className?: string;
  triggerClassName?: string;
  /** The texts that may be cut off; an empty selector stands for the box itself. */
  overflowSelector?: string;
};

const isCut = ({ scrollWidth, clientWidth, scrollHeight, clientHeight }: Element) =>
  scrollWidth - clientWidth > 1 || scrollHeight - clientHeight > 1;

/**
 * Shows a text whole when it is cut off. It looks for that when the pointer comes: tables have a thousand of
 * these, and none of them costs anything before.
 */
export function OverflowTooltip({
  children,
  content = children,
  className,
  triggerClassName,
  overflowSelector = '[data-overflow-target]',
}: OverflowTooltipProps) {
  const box = useRef<HTMLSpanElement>(null);
  const [open, setOpen] = useState(false);

  const enter = () => {
    if (!box.current) return;
    const targets = overflowSelector ? [...box.current.querySelectorAll(overflowSelector)] : [box.current];
    setOpen(targets.some(isCut));
  };
  return (
    <span
      ref={box}
      onPointerEnter={enter}
      onPointerLeave={() => setOpen(false)}
      className={cn('relative block max-w-full min-w-0 overflow-hidden', className, open && triggerClassName)}
    >
      {children}
      {open && (
        <Tooltip open onOpenChange={setOpen}>
          <TooltipTrigger asChild>
            <span className="pointer-events-none absolute inset-0" />
          </TooltipTrigger>
          <TooltipContent sideOffset={8} side="bottom">
            {content}
          </TooltipContent>
        </Tooltip>
      )}
    </span>
  );
}
