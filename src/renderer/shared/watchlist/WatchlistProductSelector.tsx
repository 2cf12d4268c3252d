import { OctagonXIcon } from 'lucide-react';
import { type ReactNode, useCallback, useMemo } from 'react';
import { toast } from '@/components/toast/toast';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { useProductProfiles } from '../products/product-runtime';
import { ProductSelector } from '../products/selector/ProductSelector';
import { useWatchlistMutations } from './data/use-watchlist-mutations';
import { useWatchlistSnapshot } from './data/use-watchlist-snapshot';
import { listActiveSymbols, resolveWatchlistPick } from './data/watchlist-picks';

/** Adds months to the user's list, and by a click takes them away; it stays open for the next one. */
export function WatchlistProductSelector({ children }: { children: ReactNode }) {
  const profiles = useProductProfiles();
  const { items } = useWatchlistSnapshot();
  const { addItem, removeItem } = useWatchlistMutations();
  const active = useMemo(() => listActiveSymbols(items, profiles), [items, profiles]);
  const isActive = useCallback((symbol: string) => active.has(symbol), [active]);

  const toggle = (profile: ProductProfile, exp = '', byKey = false) => {
    const pick = resolveWatchlistPick(items, profile, exp);
    if (pick.kind === 'add') addItem(pick.item);
    else if (pick.kind === 'remove') {
      if (!byKey) removeItem(pick.symbol);
    } else toast('该品种暂无到期月数据', { icon: <OctagonXIcon className="size-4" /> });
  };
  return (
    <ProductSelector profiles={profiles} isActive={isActive} closeOnSelect={false} onSelect={toggle}>
      {children}
    </ProductSelector>
  );
}
