import { getFrontMonthExp } from '@/shared-core/products/product-expiry';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { WidgetControlProps } from '../../ground/desk/catalogue/widget-view';
import { useWorkspaceProductSelection } from '../products/link/use-workspace-product-selection';
import { ProductSelector } from '../products/selector/ProductSelector';

/**
 * Turns a widget that analyses a product to another one. The choice is also kept in its config, by which a widget that only
 * follows its tab decides.
 */
export function AnalysisProductSelector({
  showExpiration = false,
  ...props
}: WidgetControlProps & { showExpiration?: boolean }) {
  const { config, onConfigChange } = props;
  const product = useWorkspaceProductSelection(props.instrumentLink, props.widgetId);
  const select = (profile: ProductProfile, chosen?: string) => {
    const expiration = (showExpiration ? chosen : getFrontMonthExp(profile)) ?? '';
    if (expiration) product.setProductSelection(profile, expiration);
    onConfigChange({ ...config, productUnd: profile.productUnd, expiration });
  };
  return (
    <ProductSelector
      compact
      productOnly={!showExpiration}
      triggerVariant="ghost"
      profiles={product.profiles}
      selectedProductUnd={product.productUnd}
      selectedExpiration={showExpiration ? product.activeExpiration : undefined}
      productDisabled={product.isLoading}
      productHighlightKey={product.productHighlightKey}
      onSelect={select}
    />
  );
}
