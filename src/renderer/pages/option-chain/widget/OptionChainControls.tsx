import { WidgetColumnMenuItems } from '@/components/column-config/WidgetColumnMenuItems';
import type { WidgetControlProps } from '../../../ground/desk/catalogue/widget-view';
import { resolveOptionChainDefaultExpiration } from '../../../shared/option-chain-parts/columns/expiration-sections';
import {
  applyOptionChainMenuConfigChange,
  getOptionChainCustomizeColumnItems,
  getOptionChainMenuColumnState,
} from '../../../shared/option-chain-parts/columns/option-chain-columns';
import { useWorkspaceProductSelection } from '../../../shared/products/link/use-workspace-product-selection';
import { ProductSelector } from '../../../shared/products/selector/ProductSelector';

const WITH_POSITION = { includePosition: true };

/** Turns the widget to another product, at its main month. */
function OptionChainTitleActions({
  instrumentLink,
  widgetId,
}: Pick<WidgetControlProps, 'instrumentLink' | 'widgetId'>) {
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
        const expiration = resolveOptionChainDefaultExpiration(profile);
        if (expiration) product.setProductSelection(profile, expiration);
      }}
    />
  );
}

export const OptionChainHeaderActions = ({ grouped, ...props }: WidgetControlProps) =>
  grouped && <OptionChainTitleActions {...props} />;

export const OptionChainEndHeaderActions = ({ grouped, ...props }: WidgetControlProps) =>
  !grouped && <OptionChainTitleActions {...props} />;

export const OptionChainMenuItems = ({
  config,
  onConfigChange,
}: Pick<WidgetControlProps, 'config' | 'onConfigChange'>) => {
  const shown = getOptionChainMenuColumnState(config, WITH_POSITION);
  return (
    <WidgetColumnMenuItems
      items={getOptionChainCustomizeColumnItems(WITH_POSITION)}
      {...shown}
      config={{ ...config, ...shown }}
      onConfigChange={(change) =>
        onConfigChange(applyOptionChainMenuConfigChange(config, change, WITH_POSITION))
      }
    />
  );
};
