/*
 * Offers one button that moves all outdated months at once. The plan is recomputed when the items
 * or profiles change; a click sends its updates side by side and sums up the outcome in a single
 * toast.
 */
import { RefreshCwIcon } from 'lucide-react';
import { useMemo } from 'react';
import { toast } from '@/components/toast/toast';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { Button } from '@/ui/Button';
import type { WatchlistItemLike } from '../watchlist-entry';
import { describeSwitches, type ItemUpdates, planMonthSwitches } from './month-switches';

type BatchSwitchProps = {
  items: readonly WatchlistItemLike[];
  profiles: readonly ProductProfile[];
  /** Rejects on failure. */
  onUpdateItem: (symbol: string, updates: ItemUpdates) => Promise<unknown>;
};

/** Turns every watched month that has gone to the first that its product lists. */
export function WatchlistBatchSwitchAction({ items, profiles, onUpdateItem }: BatchSwitchProps) {
  const { count, switches } = useMemo(() => planMonthSwitches(items, profiles), [items, profiles]);
  // The count includes entries without a replacement, so the button can show while switches is
  // empty.
  if (count === 0) return null;
  const switchAll = async () => {
    // Waits for every update, whether it succeeds or fails; Promise.all would reject at the first
    // failure and lose the other outcomes.
    const results = await Promise.allSettled(
      switches.map(({ symbol, updates }) => onUpdateItem(symbol, updates)),
    );
    toast('批量切换完成', { description: describeSwitches(results, count), position: 'bottom-left' });
  };
  return (
    <Button variant="ghost" size="mini" onClick={() => void switchAll()}>
      <RefreshCwIcon />
      切换所有无数据月份
    </Button>
  );
}
