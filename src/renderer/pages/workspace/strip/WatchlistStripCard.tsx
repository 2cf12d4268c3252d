/*
 * Draws a watchlist row as a button with sector, name, month and quote, and hands the whole row to
 * the caller on a click. The live price is read further down, in WatchlistStripQuote, so the
 * memoised card need not render again for each price. An expired row is dimmed, ignores clicks and
 * gets a tooltip that says why.
 */
import { type ComponentProps, memo } from 'react';
import { OverflowTooltip } from '@/components/values/OverflowTooltip';
import { cn } from '@/ui/cn';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';
import { SectorIcon } from '../../../ground/icons/SectorIcon';
import { FrontMark } from '../../../shared/watchlist/MonthLabel';
import type { WatchlistRow } from '../../../shared/watchlist/model/watchlist-row';
import { WatchlistStripQuote } from './WatchlistStripQuote';

/**
 * The button's own onSelect, a text selection event, is left out so that the name can carry the
 * row.
 */
type CardProps = Omit<ComponentProps<'button'>, 'onSelect'> & {
  row: WatchlistRow;
  active: boolean;
  onSelect: (row: WatchlistRow) => void;
};

/** One watched product; a click turns the widgets of the tab to it. */
export const WatchlistStripCard = memo(function WatchlistStripCard(props: CardProps) {
  // The remaining props are spread first, so the type, class, ARIA states and click handler set
  // below win over any passed in.
  const { row, active, onSelect, ...button } = props;
  const card = (
    <button
      {...button}
      type="button"
      aria-pressed={active}
      // It can still be moved, turned to another month and taken away.
      aria-disabled={row.isExpired}
      className={cn(
        'relative flex h-11 flex-col justify-center gap-0.5 px-2.5 text-left text-xs transition-colors',
        row.isExpired && 'cursor-default opacity-55',
        !active && !row.isExpired && 'hover:bg-accent/60',
        active && 'bg-accent after:absolute after:inset-x-0 after:bottom-0 after:h-0.5 after:bg-primary',
      )}
      onClick={() => {
        // Unlike disabled, aria-disabled does not stop clicks, so an expired row has to be turned
        // away here.
        if (!row.isExpired) onSelect(row);
      }}
    >
      <span className="flex items-center gap-1">
        <SectorIcon sector={row.sector} size={12} alt="" />
        <OverflowTooltip content={row.productAlias}>
          <span data-overflow-target className="block max-w-16 truncate">
            {row.productAlias}
          </span>
        </OverflowTooltip>
        <span className="text-2xs text-muted-foreground tabular-nums">{row.expiration || '--'}</span>
        {row.watchMode === 'front' && <FrontMark />}
      </span>
      <WatchlistStripQuote row={row} />
    </button>
  );
  if (!row.isExpired) return card;
  return (
    <Tooltip>
      <TooltipTrigger asChild>{card}</TooltipTrigger>
      <TooltipContent side="bottom">该到期月已过期</TooltipContent>
    </Tooltip>
  );
});
