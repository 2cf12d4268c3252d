import { useSteadyHandler } from '@/ui/use-latest';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import { useFollowedPick } from '../../../shared/order-tickets/order-keys/picked-contracts';
import { useWidgetOrderInstrument } from '../../../shared/order-tickets/order-keys/use-widget-order-instrument';
import { useLinkedInstrumentSelection } from '../../../shared/products/use-linked-instrument-selection';

/** A picked row turns the linked widgets to its contract, and the keys for buying and selling take that too. */
export function useRowPick({
  widgetId,
  instrumentLink,
}: Pick<WidgetBodyProps, 'widgetId' | 'instrumentLink'>): (instrumentId: string) => void {
  const [picked, setPicked] = useFollowedPick(widgetId, instrumentLink);
  const link = useLinkedInstrumentSelection(instrumentLink);
  useWidgetOrderInstrument(widgetId, picked);
  return useSteadyHandler((instrumentId: string) => {
    setPicked(instrumentId);
    link(instrumentId);
  });
}
