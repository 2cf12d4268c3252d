import { useCallback, useState } from 'react';
import { useWidgetOrderInstrument } from '../../order-tickets/use-widget-order-instrument';
import type { WidgetBodyProps } from '../../workspace/catalogue/widget-view';
import { useLinkedInstrumentSelection } from '../../workspace/tabs/use-linked-instrument-selection';

/** A picked row turns the linked widgets to its contract, and the keys for buying and selling take that too. */
export function useRowPick({
  widgetId,
  instrumentLink,
}: Pick<WidgetBodyProps, 'widgetId' | 'instrumentLink'>): (instrumentId: string) => void {
  const [picked, setPicked] = useState('');
  const link = useLinkedInstrumentSelection(instrumentLink);
  useWidgetOrderInstrument(widgetId, picked);
  return useCallback(
    (instrumentId) => {
      setPicked(instrumentId);
      link(instrumentId);
    },
    [link],
  );
}
