import { useEffect, useMemo } from 'react';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { resolveCtpUnderlyingContractCode } from '../../trading/positions/linked-products';
import { useCtpTradingState } from '../../trading/provider/hooks';
import { useCtpMarketDataDemand } from '../../trading/quotes/quote-hooks';
import { useWidgetOrderShortcutStore } from './widget-order-shortcuts';

/**
 * Offers an instrument to the keys for buying and selling as long as the widget shows it, and keeps its quotes
 * coming, so that a ticket has a price at once. Without an instrument the widget offers none.
 */
export function useWidgetOrderInstrument(widgetId: string, instrumentId: string): void {
  const wanted = instrumentId.trim();
  const exchangeId = useCtpTradingState(
    ({ instruments }) => indexInstruments(instruments).get(wanted)?.exchangeId ?? '',
  );
  const hasTarget = wanted !== '' && exchangeId !== '';
  useCtpMarketDataDemand(`order-shortcut:${widgetId}`, hasTarget ? [wanted] : [], true);

  useEffect(() => {
    const { setTarget } = useWidgetOrderShortcutStore.getState();
    setTarget(widgetId, hasTarget ? { instrumentId: wanted, exchangeId } : null);
  }, [widgetId, wanted, exchangeId, hasTarget]);

  useEffect(() => () => useWidgetOrderShortcutStore.getState().setTarget(widgetId, null), [widgetId]);
}

/** The same for a widget that shows a product's month: a contract that was picked in it goes before the future. */
export function useProductWidgetOrderInstrument(
  widgetId: string,
  profile: ProductProfile | undefined,
  expiration: string | undefined,
  pickedInstrumentId = '',
): void {
  const instruments = useCtpTradingState((state) => state.instruments);
  const underlying = useMemo(
    () => resolveCtpUnderlyingContractCode(profile, expiration, instruments),
    [profile, expiration, instruments],
  );
  useWidgetOrderInstrument(widgetId, pickedInstrumentId.trim() || underlying);
}
