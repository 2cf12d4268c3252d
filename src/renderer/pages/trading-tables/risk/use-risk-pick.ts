import { useState } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import { useProductWidgetOrderInstrument } from '../../../shared/order-tickets/order-keys/use-widget-order-instrument';
import { useLinkedInstrumentSelection } from '../../../shared/products/use-linked-instrument-selection';

/**
 * A picked row turns the linked widgets to its contract, and the keys for buying and selling take that, too. It holds
 * until the tab is about another product or month.
 */
export function useRiskPick(
  { widgetId, instrumentLink }: Pick<WidgetBodyProps, 'widgetId' | 'instrumentLink'>,
  profiles: readonly ProductProfile[],
): (instrumentId: string) => void {
  const { enabled, productSelection } = instrumentLink;
  const selection = enabled ? productSelection : null;
  const profile = profiles.find(({ productUnd }) => productUnd === selection?.productUnd);
  const subject = enabled ? `${profile?.productUnd ?? ''}|${selection?.expiration ?? ''}` : 'unlinked';
  const [picked, setPicked] = useState({ subject: '', instrumentId: '' });
  useProductWidgetOrderInstrument(
    widgetId,
    profile,
    selection?.expiration,
    picked.subject === subject ? picked.instrumentId : '',
  );
  const link = useLinkedInstrumentSelection(instrumentLink);
  return (instrumentId) => {
    setPicked({ subject, instrumentId });
    link(instrumentId);
  };
}
