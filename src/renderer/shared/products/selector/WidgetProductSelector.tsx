import type { WidgetInstrumentLink } from '../../../ground/desk/tabs/link-types';
import { useWorkspaceProductSelection } from '../link/use-workspace-product-selection';
import type { ProductCatalog } from '../link/use-workspace-product-value-builder';
import { ProductSelector } from './ProductSelector';

type WidgetProductSelectorProps = {
  instrumentLink: WidgetInstrumentLink;
  widgetId: string;
  catalog?: ProductCatalog;
};

/**
 * Shows in the title bar of a widget which product it is about, and turns it to another one:
 *
 *     export default { Body, HeaderActions: WidgetProductSelector, headerActionsPlacement: 'title' } satisfies WidgetView;
 *
 * The body asks `useWorkspaceProductSelection` for the same product and month.
 */
export function WidgetProductSelector({ instrumentLink, widgetId, catalog }: WidgetProductSelectorProps) {
  const product = useWorkspaceProductSelection(instrumentLink, widgetId, catalog);
  return (
    <ProductSelector
      compact
      triggerVariant="ghost"
      profiles={product.profiles}
      selectedProductUnd={product.productUnd}
      selectedExpiration={product.activeExpiration}
      productDisabled={product.isLoading}
      productHighlightKey={product.productHighlightKey}
      onSelect={(profile, expiration = '') => product.setProductSelection(profile, expiration)}
    />
  );
}
