import { useCallback } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { WidgetInstrumentLink } from '../../../ground/desk/tabs/link-types';
import { useWorkspaceProductValueBuilder } from './use-workspace-product-value-builder';

/** For widgets that turn the others of their tab to a product and show none themselves. */
export function useWorkspaceProductEmitter({ submit }: Pick<WidgetInstrumentLink, 'submit'>) {
  const { buildValue, isLoading, profiles } = useWorkspaceProductValueBuilder();
  const setProductSelection = useCallback(
    (profile: ProductProfile, expiration: string) => {
      if (expiration) submit(buildValue(profile, expiration));
    },
    [submit, buildValue],
  );
  return { isLoading, profiles, setProductSelection };
}
