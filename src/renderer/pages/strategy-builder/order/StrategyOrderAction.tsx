import { LoaderCircleIcon, SendIcon } from 'lucide-react';
import { useMemo, useState } from 'react';
import { Button } from '@/ui/Button';
import { CtpOrderConfirmPortal } from '../../../shared/order-tickets/hosts/CtpOrderConfirmPortal';
import { showOrderNotice } from '../../../shared/order-tickets/sending/order-notice';
import { useOrderPanelOffset } from '../../../shared/order-tickets/ticket/workspace-order-ticket';
import {
  useCtpMarketDataBus,
  useCtpTradingSnapshot,
  useCtpTradingState,
} from '../../../shared/trading/provider/hooks';
import { useStrategyBuilderContext } from '../session/builder-context';
import { identifyContracts, isOrderable } from './contract-legs';
import { createStrategyRuntimeOrderDraft, NO_ORDERABLE_LEGS, type StrategyOrder } from './create-order-draft';
import { usePendingLogin } from './use-pending-login';
import { useStrategyOrderGreeks } from './use-strategy-order-greeks';

interface OpenOrder extends StrategyOrder {
  /** What the strategy was when the ticket was made, and where. */
  contracts: string;
  place: string;
  tradingDay: string;
}

/** Orders the contracts of the strategy. */
export function StrategyOrderAction() {
  const { activeProfile, activeExpiration, strategyState } = useStrategyBuilderContext();
  const { openItems, underlyingPrice } = strategyState;
  const [open, setOpen] = useState<OpenOrder>();
  const { offset, onOffsetChange } = useOrderPanelOffset('top-right', 'strategy-builder');
  const bus = useCtpMarketDataBus();
  const readTradingState = useCtpTradingSnapshot();
  const tradingDay = useCtpTradingState((state) => state.tradingDay);
  const place = `${activeProfile.productUnd}:${activeExpiration}`;
  const contracts = identifyContracts(openItems);

  const login = usePendingLogin(place, () => {
    const { instruments, products, tradingDay } = readTradingState();
    const draft = createStrategyRuntimeOrderDraft({
      items: openItems,
      profile: activeProfile,
      activeExpiration,
      instruments,
      products,
      resolveMarket: (instrumentId) => bus.getLatest(instrumentId),
    });
    if (draft.ok) setOpen({ ...draft, contracts, place, tradingDay });
    else showOrderNotice({ tone: 'error', title: draft.title, description: draft.message });
  });

  const isOtherDay = open && open.tradingDay !== '' && open.tradingDay !== tradingDay;
  if (open && (open.place !== place || isOtherDay)) setOpen(undefined);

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
        onDismiss={(ticketId) => setOpen((last) => (last?.ticket.id === ticketId ? undefined : last))}
        initialOffset={offset}
        onOffsetChange={onOffsetChange}
        greeksSnapshot={greeksSnapshot}
        analysisContext={analysisContext}
        notice={open && open.contracts !== contracts ? '策略已更改，此委托仍为打开时的合约' : undefined}
      />
    </>
  );
}
