import { useCallback } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { WidgetInstrumentLink } from '../../ground/desk/tabs/link-types';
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

/** Lets a trading table hand the instrument of a picked row to the other widgets of its tab. */
export function useLinkedInstrumentSelection({
  submit,
}: Pick<WidgetInstrumentLink, 'submit'>): (instrumentId: string) => void {
  const futures = useFutureProductProfiles();
  const products = useProductProfilesQuery();
  // Without the catalogue every product would look unknown, and an unknown one clears that of the tab.
  const isLoading = futures.isLoading || products.isLoading;
  return useCallback(
    (picked) => {
      const instrumentId = picked.trim();
      if (!instrumentId || isLoading) return;
      const found = resolveLinkedProfileSelection(instrumentId, futures.data ?? [], products.data ?? []);
      submit({
        kind: 'instrument',
        instrumentId,
        ...(found.status === 'resolved' && {
          selection: { productUnd: found.profile.productUnd, expiration: found.expiration },
        }),
      });
    },
    [submit, isLoading, futures.data, products.data],
  );
}
