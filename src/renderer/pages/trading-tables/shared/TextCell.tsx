import { memo, useState } from 'react';
import { cn } from '@/ui/cn';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';

interface Props {
  /** "-" stands for an empty one. */
  value: string;
  className?: string;
}

const isCut = (cell: Element | null) => cell !== null && cell.scrollWidth - cell.clientWidth > 1;

/**
 * A text that a tip shows whole when its column is too narrow. The table cuts it off: hundreds of these come with
 * every scrolled frame, and a box of its own for each would double the work.
 */
export const TextCell = memo(function TextCell({ value, className }: Props) {
  const [isOpen, setOpen] = useState(false);
  if (!value) return <span className="text-muted-foreground">-</span>;
  return (
    <span
      className={isOpen ? cn('relative', className) : className}
      onPointerEnter={(event) => setOpen(isCut(event.currentTarget.closest('td')))}
      onPointerLeave={() => setOpen(false)}
    >
      {value}
      {isOpen && (
        <Tooltip open onOpenChange={setOpen}>
          <TooltipTrigger asChild>
            <span className="pointer-events-none absolute inset-0" />
          </TooltipTrigger>
          <TooltipContent side="bottom" align="start" sideOffset={8}>
            {value}
          </TooltipContent>
        </Tooltip>
      )}
    </span>
  );
});
