import { useEffect, useEffectEvent, useState } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { useSteadyHandler } from '@/ui/use-latest';
import { ownContractOf } from '../../ground/desk/tabs/apply-link-update';
import type { WidgetInstrumentLink } from '../../ground/desk/tabs/link-types';
import { isWidgetInstrumentLinked } from '../../ground/desk/tabs/widget-link';
import { getWorkspaceMembers } from '../../ground/desk/tabs/widget-members';
import { getActiveTab } from '../../ground/desk/tabs/workspace-state';
import { useWorkspaceStore } from '../../ground/desk/tabs/workspace-store';
import {
  type ProfileSelection,
  resolveProfileSelectionFromInstrument,
} from '../trading/positions/linked-products';
import { useFutureProductProfiles, useProductProfilesQuery } from './product-runtime';

/** The product of an instrument: of the futures, or else of those with options. */
export function resolveLinkedProfileSelection(
  instrumentId: string,
  futureProfiles: readonly ProductProfile[],
  profiles: readonly ProductProfile[],
): ProfileSelection {
  const future = resolveProfileSelectionFromInstrument(instrumentId, futureProfiles);
  return future.status === 'resolved'
    ? future
    : resolveProfileSelectionFromInstrument(instrumentId, profiles);
}

/** Whether all linked widgets with a contract of their own are still on this one. */
function isStillFollowed(instrumentId: string): boolean {
  const members = getWorkspaceMembers(getActiveTab(useWorkspaceStore.getState())?.widgets ?? []);
  return members.filter(isWidgetInstrumentLinked).every((member) => {
    const own = ownContractOf(member);
    return own === '' || own === instrumentId;
  });
}

/**
 * Lets a trading table hand the instrument of a picked row to the other widgets of its tab. Those that trade it follow
 * at once; those that show its product do so as soon as the catalogue can tell that.
 */
export function useLinkedInstrumentSelection({
  submit,
  effectiveInstrumentId,
  productSelection,
}: Pick<WidgetInstrumentLink, 'submit' | 'effectiveInstrumentId' | 'productSelection'>): (
  instrumentId: string,
) => void {
  const futures = useFutureProductProfiles();
  const products = useProductProfilesQuery();
  const isLoading = futures.isLoading || products.isLoading;
  const [withoutProduct, setWithoutProduct] = useState('');

  const findProduct = (instrumentId: string) => {
    const found = resolveLinkedProfileSelection(instrumentId, futures.data ?? [], products.data ?? []);
    return found.status === 'resolved'
      ? { selection: { productUnd: found.profile.productUnd, expiration: found.expiration } }
      : undefined;
  };
  const addProduct = useEffectEvent((instrumentId: string) => {
    setWithoutProduct('');
    const product = findProduct(instrumentId);
    // Something else may have been chosen since.
    const isChosen = effectiveInstrumentId === instrumentId && !productSelection;
    if (product && isChosen && isStillFollowed(instrumentId))
      submit({ kind: 'instrument', instrumentId, ...product });
  });
  useEffect(() => {
    if (withoutProduct && !isLoading) addProduct(withoutProduct);
  }, [withoutProduct, isLoading]);

  return useSteadyHandler((picked: string) => {
    const instrumentId = picked.trim();
    if (!instrumentId) return;
    setWithoutProduct(isLoading ? instrumentId : '');
    submit({ kind: 'instrument', instrumentId, ...(!isLoading && findProduct(instrumentId)) });
  });
}
