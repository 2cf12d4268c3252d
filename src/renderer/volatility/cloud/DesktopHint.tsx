import { cloneElement, type HTMLAttributes, type ReactElement, type ReactNode, useState } from 'react';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';

interface Props {
  hint: ReactNode;
  side?: 'right' | 'top';
  offset?: number;
  delay?: number;
  children: ReactElement<HTMLAttributes<HTMLElement>>;
}

/** A tip for one of hundreds of labels: it is made when the pointer comes for the first time. */
export function DesktopHint({ hint, side = 'right', offset = 6, delay = 120, children }: Props) {
  const [isWanted, setWanted] = useState(false);
  if (!isWanted) return cloneElement(children, { onPointerEnter: () => setWanted(true) });
  return (
    <Tooltip delayDuration={delay}>
      <TooltipTrigger asChild>{children}</TooltipTrigger>
      <TooltipContent side={side} sideOffset={offset}>
        {hint}
      </TooltipContent>
    </Tooltip>
  );
}
