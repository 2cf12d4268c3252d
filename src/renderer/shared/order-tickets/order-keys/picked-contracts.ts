import { useLayoutEffect } from 'react';
import type { WidgetInstrumentLink } from '../../../ground/desk/tabs/link-types';
import { createWidgetMemory, useWidgetMemory } from '../../../ground/desk/tabs/widget-memory';

const pickedInMonths = createWidgetMemory('picked-in-month', '');

/** The contract that was picked in a widget which shows one month of a product; it ends with that month. */
export const usePickedContract = (widgetId: string, productUnd: string, expiration: string) =>
  useWidgetMemory(pickedInMonths, widgetId, productUnd && `${productUnd}|${expiration}`);

const pickedRows = createWidgetMemory('picked-row', { instrumentId: '', linkedId: '' });

/**
 * The contract that was picked in a list. Where the list is linked, it follows whatever the tab turns to after that:
 * the keys must not trade the row that was clicked earlier.
 */
export function useFollowedPick(
  widgetId: string,
  {
    enabled,
    effectiveInstrumentId: linkedId,
  }: Pick<WidgetInstrumentLink, 'enabled' | 'effectiveInstrumentId'>,
): readonly [string, (instrumentId: string) => void] {
  const [picked, remember] = useWidgetMemory(pickedRows, widgetId);
  const hasMoved = enabled && picked.instrumentId !== '' && linkedId !== picked.linkedId;
  useLayoutEffect(() => {
    if (hasMoved) remember({ instrumentId: linkedId, linkedId });
  }, [hasMoved, linkedId, remember]);
  return [hasMoved ? linkedId : picked.instrumentId, (instrumentId) => remember({ instrumentId, linkedId })];
}
