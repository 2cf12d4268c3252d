import { useMemo } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { WidgetInstrumentLink } from '../../../ground/desk/tabs/link-types';
import { useWorkspaceProductSelection } from '../../products/link/use-workspace-product-selection';
import { useProductProfilesQuery } from '../../products/product-runtime';
import { useCtpTradingState } from '../../trading/provider/hooks';
import { resolveChartSubject } from './chart-subject';

const NO_PROFILES: readonly ProductProfile[] = [];

/** The same for the title bar of the widget and for its body. */
export function useChartSubject(instrumentLink: WidgetInstrumentLink, widgetId: string) {
  const product = useWorkspaceProductSelection(instrumentLink, widgetId, 'future');
  const { data: options = NO_PROFILES, isLoading } = useProductProfilesQuery();
  const instruments = useCtpTradingState((state) => state.instruments);
  const linkedId = instrumentLink.enabled ? instrumentLink.effectiveInstrumentId.trim() : '';
  const { activeProfile, activeExpiration, endedExpiration } = product;
  // Should the futures not load, the products with options still can be charted.
  const futures = product.profiles.length > 0 ? product.profiles : options;
  const subject = useMemo(
    () =>
      resolveChartSubject({
        linkedId,
        activeProfile,
        activeExpiration,
        endedExpiration,
        futures,
        options,
        instruments,
      }),
    [linkedId, activeProfile, activeExpiration, endedExpiration, futures, options, instruments],
  );
  return { product, subject, isLoading: isLoading || product.isLoading };
}
