/*
 * Draws one followed month of a product and decides what choosing it does. With `onSelect`, the
 * product code and the month go to the caller; without it, the entry goes to the watchlist toggle,
 * and a star in warning colours marks that mode. The command menu and a plain list share the
 * markup, and `commandValue` tells them apart.
 */
import { StarIcon } from 'lucide-react';
import { memo } from 'react';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import { cn } from '@/ui/cn';
import type { WatchEntry } from '../watch-entries';
import { useSymbolFilterWatchlist } from '../watchlist-actions';
import { FrontMonthBadge } from './MonthChip';
import { rowLook } from './row-looks';
import { SearchResultRowShell } from './SearchResultRowShell';

type WatchRowProps = {
  entry: WatchEntry;
  /** Without it, a click ends the following. */
  onSelect?: (productUnd: string, expiration: string) => void;
  isMobile: boolean;
  isActive: boolean;
  /**
   * It also picks the look: with a value the row gets padding only and `isActive` has no effect
   * here; an empty string counts as no value.
   */
  commandValue?: string;
};

/** A month that the user follows. */
export const WatchRow = memo(function WatchRow(props: WatchRowProps) {
  const { entry, onSelect, isMobile, isActive, commandValue } = props;
  const { productUnd, productAlias, expiration, watchMode } = entry;
  const { toggleWatchlistItem } = useSymbolFilterWatchlist();
  // With `byKey` true and no `onSelect`, nothing happens, so choosing a row that way can't end the
  // following.
  const activate = (byKey: boolean) => {
    if (onSelect) onSelect(productUnd, expiration);
    else if (!byKey) void toggleWatchlistItem(entry, expiration, watchMode);
  };
  return (
    <SearchResultRowShell
      commandValue={commandValue}
      label={`${productAlias} ${productUnd}`}
      onSelect={activate}
      className={cn(commandValue ? 'gap-3 px-2.5 py-1.5' : rowLook(isActive), isMobile && 'justify-between')}
    >
      <span className="flex w-32 shrink-0 items-baseline gap-1.5">
        <span className="truncate text-sm font-semibold">{productAlias}</span>
        <span className="text-2xs text-muted-foreground">{productUnd}</span>
      </span>
      <span
        className={cn(
          'flex h-6 items-center gap-1 rounded-sm border px-2 text-2xs',
          onSelect ? 'border-border bg-accent' : 'border-warning/50 bg-warning-soft text-warning',
        )}
      >
        {!onSelect && <StarIcon className="size-2.5 fill-current" />}
        {formatYYMM(expiration)}
        {watchMode === 'front' && <FrontMonthBadge />}
      </span>
    </SearchResultRowShell>
  );
});
