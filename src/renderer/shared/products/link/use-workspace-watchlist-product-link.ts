import { useCallback } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import { useWorkspaceProductValueBuilder } from './use-workspace-product-value-builder';

/** For the watchlist above the desk, which turns the widgets of the active tab to its entries. */
export function useWorkspaceWatchlistProductLink() {
  const { buildValue } = useWorkspaceProductValueBuilder();
  const activeLink = useWorkspaceStore(({ activeTabId, instrumentLinkByTabId }) =>
    activeTabId === null ? undefined : instrumentLinkByTabId[activeTabId],
  );
  const selectWatchlistProduct = useCallback(
    (profile: ProductProfile, expiration: string, symbol: string) => {
      if (!expiration || !symbol) return;
      useWorkspaceStore.getState().updateInstrumentLink({
        source: 'workspace-watchlist-user',
        origin: { kind: 'workspace-watchlist', symbol },
        value: buildValue(profile, expiration),
      });
    },
    [buildValue],
  );
  return { activeLink, selectWatchlistProduct };
}
