/*
 * Connects the product selector in a widget's header with two receivers: the workspace's product
 * selection, which also supplies the profiles and the current product, and the widget's own
 * configuration.
 */
import { getFrontMonthExp } from '@/shared-core/products/product-expiry';
import { useWorkspaceProductSelection } from '../products/link/use-workspace-product-selection';
import { ProductSelector } from '../products/selector/ProductSelector';
import type { WidgetControlProps } from '../workspace/catalogue/widget-view';

/** Turns the widget to another product, at its main month. */
export function StrikePositionHeaderActions(props: WidgetControlProps) {
  const { config, onConfigChange, instrumentLink, widgetId } = props;
  const product = useWorkspaceProductSelection(instrumentLink, widgetId);
  return (
    <ProductSelector
      compact
      productOnly
      triggerVariant="ghost"
      profiles={product.profiles}
      selectedProductUnd={product.productUnd}
      productDisabled={product.isLoading}
      productHighlightKey={product.productHighlightKey}
      onSelect={(profile) => {
        // Both receivers get the same month, so they can't disagree. A product without a main
        // month clears the old one, which belonged to another product.
        const expiration = getFrontMonthExp(profile) ?? '';
        product.setProductSelection(profile, expiration);
        onConfigChange({ ...config, productUnd: profile.productUnd, expiration });
      }}
    />
  );
}
