import { toast } from '@/components/toast/toast';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { resolveLegInstrumentId } from '@/strategy-core/legs/leg-selection';
import type { PickedLegs } from '../../../shared/order-tickets/chain-order/picked-legs';
import { describeUnsold, isSoldByBrokers } from '../../../shared/order-tickets/chain-order/sold-by-brokers';
import { ensureTradableInstrumentIdsOrNotify } from '../../../shared/order-tickets/chain-order/tradable-instruments';
import { passTradingGate } from '../../../shared/order-tickets/sending/trading-gate';
import { ctpFlowCoordinator } from '../../../shared/trading/flow/ctp-flow-coordinator';
import { useCtpSession, useCtpTradingSnapshot } from '../../../shared/trading/provider/hooks';
import { selectTradingSessionViewStateFromSession } from '../../../shared/trading/provider/session-view';

const LIGHT_CHART_LOGIN_INTENT_ID = 'light-chart-order';

export const logInToTrade = (): void => ctpFlowCoordinator.execute({ intentId: LIGHT_CHART_LOGIN_INTENT_ID });

/** What stands between a click on a price and an order. Whatever holds it up, the user is told. */
export function useTradeAccess(profile: ProductProfile) {
  const session = useCtpSession();
  const readTradingState = useCtpTradingSnapshot();
  return {
    /** Opens the login where there is no session. One that is coming back by itself needs none. */
    requestTradeAccess(): boolean {
      if (!isSoldByBrokers(profile)) {
        toast.error('无法下单', { description: describeUnsold(profile) });
        return false;
      }
      if (selectTradingSessionViewStateFromSession(session).phase !== 'login-required') {
        return passTradingGate(session);
      }
      logInToTrade();
      return false;
    },
    /** Whether the counter knows all these contracts well enough for an order. */
    ensureTradable({ underlyingLegs, optionLegs }: PickedLegs): boolean {
      const instrumentIds = [...underlyingLegs, ...optionLegs].map(resolveLegInstrumentId);
      const { instruments, products } = readTradingState();
      return ensureTradableInstrumentIdsOrNotify({ instrumentIds, instruments, products });
    },
  };
}
