import { useEffect, useMemo } from 'react';
import { useLiveGreeks } from '../../../shared/option-chain-parts/legs/use-live-greeks';
import type { OptionChainModelSource } from '../../../shared/option-chain-parts/model/chain-model';
import { ChainTicketPanel } from '../../../shared/order-tickets/chain-order/ChainTicketPanel';
import { useChainTicket } from '../../../shared/order-tickets/chain-order/use-chain-ticket';
import { buildAnalysisLegsFromOrderTicket } from '../../../shared/order-tickets/figures/analysis-legs';
import { OrderTicketLayer } from '../../../shared/order-tickets/hosts/OrderTicketLayer';
import { useTicketProgress } from '../../../shared/order-tickets/sending/ticket-progress';
import type { OrderTicketDraft } from '../../../shared/order-tickets/ticket/ticket-draft';
import { type LightChartSymbol, setTradedLegs } from '../page-contract';
import type { PageOrder } from './use-page-order';

interface Props {
  symbol: LightChartSymbol;
  order: PageOrder;
  source: OptionChainModelSource;
}

/** The ticket of the picked legs, over the page. It is there as long as there are legs. */
export function LightChartCtpOrderAction({ symbol: { profile, expiry }, order: page, source }: Props) {
  const { order, changeTicket } = page;
  const { optionLegs, underlyingLegs } = order;
  const ticket = useChainTicket(order, profile);
  const greeksSnapshot = useLiveGreeks(source, optionLegs);
  const analysisContext = useMemo(
    () => ({ activeProfile: profile, activeExpiration: expiry, optionLegs, underlyingLegs }),
    [profile, expiry, optionLegs, underlyingLegs],
  );
  const hasTicket = ticket !== undefined;
  useEffect(() => {
    if (hasTicket) return () => setTradedLegs();
  }, [hasTicket]);
  const isSending = useTicketProgress(order.ticketId) !== undefined;
  if (!ticket || isSending) return null;
  return (
    // Beside the sidebar's icons.
    <OrderTicketLayer className="right-12">
      <ChainTicketPanel
        key={ticket.id}
        ownerId="light-chart-ctp-order"
        panelId="light-chart"
        ticket={ticket}
        changeTicket={changeTicket}
        greeksSnapshot={greeksSnapshot}
        analysisContext={analysisContext}
        onDraftChange={(draft: OrderTicketDraft) =>
          setTradedLegs({
            ...buildAnalysisLegsFromOrderTicket({ ticket: draft, optionLegs, underlyingLegs }),
            strategyLots: draft.quantity,
          })
        }
      />
    </OrderTicketLayer>
  );
}
