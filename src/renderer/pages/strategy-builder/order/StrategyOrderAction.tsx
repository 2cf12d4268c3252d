import { LoaderCircleIcon, SendIcon } from 'lucide-react';
import { useEffect, useMemo } from 'react';
import { Button } from '@/ui/Button';
import { useLocationKey } from '../../../ground/navigation/navigation';
import { CtpOrderConfirmPortal } from '../../../shared/order-tickets/hosts/CtpOrderConfirmPortal';
import { showOrderNotice } from '../../../shared/order-tickets/sending/order-notice';
import { useOrderPanelOffset } from '../../../shared/order-tickets/ticket/workspace-order-ticket';
import { useCtpMarketDataBus, useCtpTradingSnapshot } from '../../../shared/trading/provider/hooks';
import { useStrategyBuilderContext } from '../session/builder-context';
import { identifyContracts, isOrderable } from './contract-legs';
import { createStrategyRuntimeOrderDraft, NO_ORDERABLE_LEGS } from './create-order-draft';
import { dismissOrder, endOrder, keepOrder, openOrder, useOpenOrder } from './open-order';
import { usePendingLogin } from './use-pending-login';
import { useStrategyOrderGreeks } from './use-strategy-order-greeks';

/** Orders the contracts of the strategy. */
export function StrategyOrderAction() {
  const { activeProfile, activeExpiration, strategyState } = useStrategyBuilderContext();
  const { openItems, underlyingPrice } = strategyState;
  const { offset, onOffsetChange } = useOrderPanelOffset('top-right', 'strategy-builder');
  const bus = useCtpMarketDataBus();
  const readTradingState = useCtpTradingSnapshot();
  const locationKey = useLocationKey();
  const place = `${activeProfile.productUnd}:${activeExpiration}`;
  const contracts = identifyContracts(openItems);
  const open = useOpenOrder(({ order }) => (order?.place === place ? order : undefined));
  useEffect(() => void endOrder((order) => order.place === place), [place]);

  const login = usePendingLogin(place, () => {
    const { instruments, products } = readTradingState();
    const draft = createStrategyRuntimeOrderDraft({
      items: openItems,
      profile: activeProfile,
      activeExpiration,
      instruments,
      products,
      resolveMarket: (instrumentId) => bus.getLatest(instrumentId),
    });
    if (draft.ok) openOrder({ ...draft, contracts, place, locationKey });
    else showOrderNotice({ tone: 'error', title: draft.title, description: draft.message });
  });

  const greeksSnapshot = useStrategyOrderGreeks(activeProfile, open, underlyingPrice);
  const analysisContext = useMemo(
    () => open && { ...open, activeProfile, activeExpiration },
    [open, activeProfile, activeExpiration],
  );
  const hasLegs = openItems.some(isOrderable);
  return (
    <>
      <span title={hasLegs ? '打开 CTP 下单面板' : NO_ORDERABLE_LEGS}>
        <Button size="xs" disabled={!hasLegs || login.isPending} onClick={login.start}>
          {login.isPending ? <LoaderCircleIcon className="animate-spin" /> : <SendIcon />}
          {login.isPending ? '登录中...' : '策略下单'}
        </Button>
      </span>
      <CtpOrderConfirmPortal
        ownerId="strategy-builder-order"
        ticket={open?.ticket ?? null}
        onDismiss={dismissOrder}
        onKeep={keepOrder}
        initialOffset={offset}
        onOffsetChange={onOffsetChange}
        greeksSnapshot={greeksSnapshot}
        analysisContext={analysisContext}
        notice={open && open.contracts !== contracts ? '策略已更改，此委托仍为打开时的合约' : undefined}
      />
    </>
  );
}
