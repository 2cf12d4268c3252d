import { StarIcon } from 'lucide-react';
import { cn } from '@/ui/cn';
import { Popover, PopoverAnchor, PopoverContent } from '@/ui/Popover';
import { useHoverCard } from './use-hover-card';
import { WatchlistPanel } from './WatchlistPanel';

/** The watchlist beside every page: a button of the sidebar and the card that it opens. */
export function TarvikWatchlistHost() {
  const { isOpen, close, buttonProps, cardProps } = useHoverCard();
  return (
    <Popover
      open={isOpen}
      onOpenChange={(open) => {
        if (!open) close();
      }}
    >
      <PopoverAnchor asChild>
        <button
          {...buttonProps}
          type="button"
          aria-label="自选列表"
          aria-expanded={isOpen}
          className={cn(
            'flex size-10 items-center justify-center rounded-lg transition-colors',
            isOpen
              ? 'bg-accent text-foreground'
              : 'text-muted-foreground hover:bg-accent hover:text-foreground',
          )}
        >
          <StarIcon size={20} />
        </button>
      </PopoverAnchor>
      <PopoverContent
        {...cardProps}
        // No dialog: the keys of the page go on working while the pointer passes.
        role="region"
        aria-label="自选列表"
        tabIndex={-1}
        side="right"
        align="end"
        sideOffset={8}
        className="h-140 w-80 overflow-hidden p-0"
      >
        <WatchlistPanel onClose={close} />
      </PopoverContent>
    </Popover>
  );
}
