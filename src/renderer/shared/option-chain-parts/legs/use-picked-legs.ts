import { toast } from '@/components/toast/toast';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { resolveLegInstrumentId, type ToggleResult } from '@/strategy-core/legs/leg-selection';
import type { WidgetInstrumentLink } from '../../../ground/desk/tabs/link-types';
import { useChainOrder } from '../../order-tickets/chain-order/chain-orders';
import type { PickedLegs } from '../../order-tickets/chain-order/picked-legs';
import { ensureTradableInstrumentIdsOrNotify } from '../../order-tickets/chain-order/tradable-instruments';
import { refuseLegWhileSending } from '../../order-tickets/sending/ticket-progress';
import { resolveCtpUnderlyingContractCode } from '../../trading/positions/linked-products';
import { useCtpMarketDataBus, useCtpTradingSnapshot } from '../../trading/provider/hooks';
import {
  MOST_OPTION_LEGS,
  MOST_UNDERLYING_LEGS,
  type OptionLegClick,
  toggleOptionLegOf,
  toggleUnderlyingLegOf,
  type UnderlyingLegClick,
} from './picked-legs';

interface Chain {
  readonly activeProfile: ProductProfile | null | undefined;
  readonly activeExpiration: string | null | undefined;
  readonly instrumentLink: Pick<WidgetInstrumentLink, 'submit'>;
  readonly widgetId: string;
}

/**
 * The legs that a chain's user has picked for his next order. Clicks also turn the linked widgets to the contract.
 * Another month keeps the legs, another product does not.
 */
export function usePickedLegs({ activeProfile: profile, activeExpiration, instrumentLink, widgetId }: Chain) {
  const productUnd = profile?.productUnd ?? '';
  const { order: picked, setLegs } = useChainOrder(widgetId, productUnd);
  const readTradingState = useCtpTradingSnapshot();
  const bus = useCtpMarketDataBus();
  const chain = profile && productUnd && activeExpiration && { profile, expiration: activeExpiration };

  function take<Leg>(
    result: ToggleResult<Leg> | undefined,
    limitText: string,
    withLegs: (legs: readonly Leg[]) => PickedLegs,
  ) {
    if (!result) return;
    if (result.limitExceeded) return void toast(limitText);
    const next = withLegs(result.nextLegs);
    const codes = [...next.underlyingLegs, ...next.optionLegs].map(resolveLegInstrumentId);
    const { instruments, products } = readTradingState();
    // A leg can always be taken out, whatever the catalogue lacks.
    const isAllowed =
      !result.added || ensureTradableInstrumentIdsOrNotify({ instrumentIds: codes, instruments, products });
    if (isAllowed) setLegs(next);
  }

  const toggleOptionLeg = (click: OptionLegClick) => {
    const instrumentId = resolveLegInstrumentId(click.quote);
    if (!instrumentId || refuseLegWhileSending(picked.ticketId)) return;
    instrumentLink.submit({ kind: 'instrument', instrumentId });
    if (!chain) return;
    const { instruments } = readTradingState();
    const future = resolveCtpUnderlyingContractCode(chain.profile, chain.expiration, instruments);
    take(
      toggleOptionLegOf(picked, click, chain, bus.getLatest(future)?.lastPrice),
      `每次策略报单最多${MOST_OPTION_LEGS}个合约`,
      (optionLegs) => ({ optionLegs, underlyingLegs: picked.underlyingLegs }),
    );
  };
  const toggleUnderlyingLeg = (click: UnderlyingLegClick) => {
    const instrumentId = resolveLegInstrumentId(click.quote);
    if (!instrumentId || refuseLegWhileSending(picked.ticketId)) return;
    instrumentLink.submit({ kind: 'instrument', instrumentId });
    if (!chain) return;
    take(
      toggleUnderlyingLegOf(picked, click, chain),
      `每次策略报单最多${MOST_UNDERLYING_LEGS}个标的合约`,
      (underlyingLegs) => ({ optionLegs: picked.optionLegs, underlyingLegs }),
    );
  };
  return { picked, toggleOptionLeg, toggleUnderlyingLeg };
}
