/*
 * Draws the arrows that step through the watchlist, with a tip that shows their shortcuts. The
 * outer button reads the navigation from `useAdjacentNavApi` and passes the arrow a direction, a
 * disabled flag and a click handler. The arrow knows nothing of the watchlist and can be used
 * alone.
 */
import { cn } from '@/ui/cn';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';
import { type AdjacentDirection, useAdjacentNavApi } from '../../../ground/navigation/adjacent-navigation';
import { KEYBOARD_SHORTCUTS } from '../../../ground/shortcuts/keyboard-shortcuts';
import { ShortcutKeys } from '../../../ground/shortcuts/ShortcutKeys';

/**
 * Both tips show both shortcuts, and both take their text from `prevWatchlist`, so that text has
 * to suit either direction.
 */
const { prevWatchlist, nextWatchlist } = KEYBOARD_SHORTCUTS;

/** Leads to the product before or after this one in the watchlist; absent where the watchlist leads nowhere. */
export function WatchlistAdjacentNavButton({ direction }: { direction: AdjacentDirection }) {
  const api = useAdjacentNavApi();
  // Two cases differ: without an api there is no arrow at all, while an api that can't navigate
  // leaves a disabled one in place.
  if (!api) return null;
  return (
    <Tooltip delayDuration={200}>
      <TooltipTrigger asChild>
        {/* A disabled button tells nobody of the pointer. */}
        <span className="inline-flex">
          <WatchlistAdjacentArrow
            direction={direction}
            disabled={!api.canNavigate}
            onClick={() => api.navigateAdjacent(direction)}
          />
        </span>
      </TooltipTrigger>
      <TooltipContent side="bottom" sideOffset={6} className="flex items-center gap-2">
        <ShortcutKeys shortcuts={[prevWatchlist, nextWatchlist]} />
        {prevWatchlist.tooltip}
      </TooltipContent>
    </Tooltip>
  );
}

type WatchlistAdjacentArrowProps = {
  direction: AdjacentDirection;
  disabled: boolean;
  onClick: () => void;
};

/**
 * One path, pointing right, serves both directions; `prev` turns it by 180 degrees, so a change to
 * the shape affects both arrows.
 */
export function WatchlistAdjacentArrow({ direction, disabled, onClick }: WatchlistAdjacentArrowProps) {
  return (
    <button
      type="button"
      aria-label={direction === 'prev' ? '上一个自选' : '下一个自选'}
      disabled={disabled}
      onClick={onClick}
      className="flex size-6 items-center justify-center rounded-sm text-muted-foreground enabled:hover:bg-accent enabled:hover:text-foreground disabled:cursor-not-allowed disabled:opacity-40"
    >
      <svg
        viewBox="0 0 8 8"
        aria-hidden="true"
        className={cn('size-2 fill-current', direction === 'prev' && 'rotate-180')}
      >
        <path d="M1.5 0.5 7 4 1.5 7.5Z" />
      </svg>
    </button>
  );
}
