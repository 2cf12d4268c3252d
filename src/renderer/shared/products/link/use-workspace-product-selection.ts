import { useCallback, useEffect, useMemo } from 'react';
import { hasContractEnded } from '@/ctp-trading/orders/unlisted-contract';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { WidgetInstrumentLink } from '../../../ground/desk/tabs/link-types';
import { findWidgetMember, getWorkspaceMembers } from '../../../ground/desk/tabs/widget-members';
import { getActiveTab } from '../../../ground/desk/tabs/workspace-state';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import { useCtpTradingSnapshot } from '../../trading/provider/hooks';
import { type ProductCatalog, useWorkspaceProductValueBuilder } from './use-workspace-product-value-builder';
import { findCoordinator, needsRestore, resolveWidgetProduct, type WidgetProduct } from './widget-product';

export interface WorkspaceProductSelection extends WidgetProduct {
  readonly profiles: readonly ProductProfile[];
  readonly isLoading: boolean;
  /** What the user picks in this widget; the linked widgets of the tab go along. */
  readonly setProductSelection: (profile: ProductProfile, expiration: string) => void;
  /** Changes when the product was changed elsewhere. */
  readonly productHighlightKey: string | null;
}

/** The product and month that a widget shows now, and the way to another one. See `ProductSelector`. */
export function useWorkspaceProductSelection(
  instrumentLink: WidgetInstrumentLink,
  widgetId: string,
  catalog: ProductCatalog = 'product',
): WorkspaceProductSelection {
  const { buildValue, isLoading, profiles } = useWorkspaceProductValueBuilder(catalog);
  const readTrading = useCtpTradingSnapshot();
  const { enabled, productSelection, updateSource, submit, restore } = instrumentLink;
  const member = useWorkspaceStore((state) => findWidgetMember(getActiveTab(state)?.widgets ?? [], widgetId));
  const isCoordinator = useWorkspaceStore(
    (state) => findCoordinator(getWorkspaceMembers(getActiveTab(state)?.widgets ?? []))?.id === widgetId,
  );
  const product = useMemo(
    () => resolveWidgetProduct(member, { productSelection, updateSource }, profiles),
    [member, productSelection, updateSource, profiles],
  );
  const { activeProfile, activeExpiration } = product;

  // A title bar and a body may both ask: the second finds the tab's choice in place.
  useEffect(() => {
    if (!enabled || !isCoordinator || isLoading || !activeProfile || !activeExpiration) return;
    const value = buildValue(activeProfile, activeExpiration);
    if (needsRestore(instrumentLink, value)) restore(value, (id) => hasContractEnded(id, readTrading()));
  }, [
    enabled,
    isCoordinator,
    isLoading,
    activeProfile,
    activeExpiration,
    buildValue,
    instrumentLink,
    restore,
    readTrading,
  ]);

  const setProductSelection = useCallback(
    (profile: ProductProfile, expiration: string) => {
      if (expiration) submit(buildValue(profile, expiration));
    },
    [submit, buildValue],
  );
  return {
    ...product,
    profiles,
    isLoading,
    setProductSelection,
    productHighlightKey: highlightKeyOf(instrumentLink, widgetId),
  };
}

function highlightKeyOf(link: WidgetInstrumentLink, widgetId: string): string | null {
  const { productSelection, updateSource, originWidgetId, highlightRevision } = link;
  const isFromElsewhere =
    (updateSource === 'normal-widget-user' || updateSource === 'workspace-watchlist-user') &&
    originWidgetId !== widgetId;
  if (!productSelection || !isFromElsewhere) return null;
  return [productSelection.productUnd, productSelection.expiration, highlightRevision].join(':');
}
