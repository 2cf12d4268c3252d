import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { WidgetBodyProps } from '../../ground/desk/catalogue/widget-view';
import { usePickedLegs } from '../../shared/option-chain-parts/legs/use-picked-legs';
import { useTarvikOptionChainRuntime } from '../../shared/option-chain-parts/model/use-option-chain-runtime';
import { usePickedContract } from '../../shared/order-tickets/order-keys/picked-contracts';
import { useProductWidgetOrderInstrument } from '../../shared/order-tickets/order-keys/use-widget-order-instrument';

interface Month {
  readonly productUnd: string;
  readonly activeProfile: ProductProfile | undefined;
  readonly activeExpiration: string | undefined;
}

/**
 * The live options of the month that a widget shows, and what can be traded in it: the legs of the next order, and the
 * contract that the keys for buying and selling take.
 */
export function useTradedMonth(
  { widgetId, instrumentLink }: Pick<WidgetBodyProps, 'widgetId' | 'instrumentLink'>,
  { productUnd, activeProfile, activeExpiration }: Month,
) {
  const [picked, setPicked] = usePickedContract(widgetId, productUnd, activeExpiration ?? '');
  useProductWidgetOrderInstrument(widgetId, activeProfile, activeExpiration, picked);
  const selectInstrument = (code: string) => {
    const instrumentId = code.trim();
    if (!instrumentId) return;
    setPicked(instrumentId);
    instrumentLink.submit({ kind: 'instrument', instrumentId });
  };
  const chain = { activeProfile, activeExpiration, widgetId };
  const runtime = useTarvikOptionChainRuntime(chain);
  const legs = usePickedLegs({ ...chain, instrumentLink });
  return { runtime, legs, selectInstrument };
}
