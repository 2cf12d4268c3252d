import { getFrontMonthExp } from '@/shared-core/products/product-expiry';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { WidgetControlProps } from '../../ground/desk/catalogue/widget-view';
import { getWidgetInstrumentLinkCapability } from '../../ground/desk/tabs/widget-link';
import { findWidgetMember } from '../../ground/desk/tabs/widget-members';
import { getActiveTab } from '../../ground/desk/tabs/workspace-state';
import { useWorkspaceStore } from '../../ground/desk/tabs/workspace-store';
import { useWorkspaceProductSelection } from '../products/link/use-workspace-product-selection';
import type { ProductCatalog } from '../products/link/use-workspace-product-value-builder';
import { ProductSelector } from '../products/selector/ProductSelector';

/** A pick that the tab takes is written into these by the tab; one that it refuses must not come back at the next start. */
function isToldByTab(widgetId: string): boolean {
  const member = findWidgetMember(getActiveTab(useWorkspaceStore.getState())?.widgets ?? [], widgetId);
  return member !== null && getWidgetInstrumentLinkCapability(member.type)?.role === 'bidirectional';
}

/**
 * Turns a widget that analyses a product to another one. A widget that only follows its tab keeps the choice in its config,
 * by which it decides.
 */
export function AnalysisProductSelector({
  catalog,
  showExpiration = false,
  ...props
}: WidgetControlProps & { catalog?: ProductCatalog; showExpiration?: boolean }) {
  const { config, onConfigChange } = props;
  const product = useWorkspaceProductSelection(props.instrumentLink, props.widgetId, catalog);
  const select = (profile: ProductProfile, chosen?: string) => {
    const expiration = (showExpiration ? chosen : getFrontMonthExp(profile)) ?? '';
    if (expiration) product.setProductSelection(profile, expiration);
    if (expiration && isToldByTab(props.widgetId)) return;
    onConfigChange({ ...config, productUnd: profile.productUnd, expiration });
  };
  return (
    <ProductSelector
      compact
      productOnly={!showExpiration}
      triggerVariant="ghost"
      profiles={product.profiles}
      selectedProductUnd={product.productUnd}
      selectedExpiration={showExpiration ? product.endedExpiration || product.activeExpiration : undefined}
      productDisabled={product.isLoading}
      productHighlightKey={product.productHighlightKey}
      onSelect={select}
    />
  );
}
