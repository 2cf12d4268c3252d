import { useLayoutEffect, useMemo } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { WidgetInstrumentLink } from '../../../ground/desk/tabs/link-types';
import { createWidgetMemory, useWidgetMemory } from '../../../ground/desk/tabs/widget-memory';
import { useWorkspaceProductSelection } from '../../products/link/use-workspace-product-selection';
import { useProductProfilesQuery } from '../../products/product-runtime';
import { useCtpTradingState } from '../../trading/provider/hooks';
import { resolveChartSubject } from './chart-subject';

const NO_PROFILES: readonly ProductProfile[] = [];

/** The contract that a chart showed with its tab. */
const linkedContracts = createWidgetMemory('linked-contract', '', (contract) => contract);

/**
 * The same for the title bar of the widget and for its body. Taken out of the link, a chart stays on the contract that
 * it shows until another product or month is picked in it.
 */
export function useChartSubject(instrumentLink: WidgetInstrumentLink, widgetId: string) {
  const product = useWorkspaceProductSelection(instrumentLink, widgetId, 'future');
  const { data: options = NO_PROFILES, isLoading } = useProductProfilesQuery();
  const instruments = useCtpTradingState((state) => state.instruments);
  const { activeProfile, activeExpiration, endedExpiration, productUnd, setProductSelection } = product;
  const [held, hold] = useWidgetMemory(
    linkedContracts,
    widgetId,
    activeExpiration && `${productUnd}${activeExpiration}`,
  );
  const isLinked = instrumentLink.enabled;
  const linkedId = isLinked ? instrumentLink.effectiveInstrumentId.trim() : held;
  useLayoutEffect(() => {
    if (isLinked) hold(linkedId);
  }, [isLinked, linkedId, hold]);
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
  const pick: typeof setProductSelection = (profile, expiration) => {
    if (!isLinked) hold('');
    setProductSelection(profile, expiration);
  };
  return {
    product: { ...product, setProductSelection: pick },
    subject,
    isLoading: isLoading || product.isLoading,
  };
}
