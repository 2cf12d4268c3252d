import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import { useFollowedPick } from '../../../shared/order-tickets/order-keys/picked-contracts';
import { useProductWidgetOrderInstrument } from '../../../shared/order-tickets/order-keys/use-widget-order-instrument';
import { useLinkedInstrumentSelection } from '../../../shared/products/use-linked-instrument-selection';

/**
 * A picked row turns the linked widgets to its contract, and the keys for buying and selling take that, too. Without
 * one they trade the product of the tab.
 */
export function useRiskPick(
  { widgetId, instrumentLink }: Pick<WidgetBodyProps, 'widgetId' | 'instrumentLink'>,
  profiles: readonly ProductProfile[],
): (instrumentId: string) => void {
  const { enabled, productSelection } = instrumentLink;
  const selection = enabled ? productSelection : null;
  const profile = profiles.find(({ productUnd }) => productUnd === selection?.productUnd);
  const [picked, setPicked] = useFollowedPick(widgetId, instrumentLink);
  useProductWidgetOrderInstrument(widgetId, profile, selection?.expiration, picked);
  const link = useLinkedInstrumentSelection(instrumentLink);
  return (instrumentId) => {
    setPicked(instrumentId);
    link(instrumentId);
  };
}
