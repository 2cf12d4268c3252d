import { useMemo } from 'react';
import { createPortal } from 'react-dom';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { useExclusiveTradingDialog } from '../../../ground/desk/tabs/use-exclusive-trading-dialog';
import type { GreeksSnapshot } from '../figures/cash-greeks';
import { useTicketProgress } from '../sending/ticket-progress';
import { ChainTicketPanel, type ChainTicketPanelProps } from './ChainTicketPanel';
import { useChainOrder } from './chain-orders';
import { withoutLegs } from './picked-legs';
import { useChainTicket } from './use-chain-ticket';
import { usePublishedOptionStrategy } from './workspace-option-strategy';

interface Props {
  widgetId: string;
  profile: ProductProfile;
  expiration: string;
  greeksSnapshot?: GreeksSnapshot;
}

/** The ticket of the legs that are picked in a chain, above the workspace. It is there as long as there are legs. */
export function OptionStrategyOrderTicket({ widgetId, profile, expiration, greeksSnapshot }: Props) {
  const { productUnd } = profile;
  const { tabId, order, changeTicket } = useChainOrder(widgetId, productUnd);
  const { optionLegs, underlyingLegs } = order;
  const ticket = useChainTicket(order, profile);
  const isShown = ticket !== undefined;
  usePublishedOptionStrategy(
    tabId,
    useMemo(
      () => (isShown && expiration ? { productUnd, expiration, optionLegs, underlyingLegs } : null),
      [isShown, productUnd, expiration, optionLegs, underlyingLegs],
    ),
  );
  const analysisContext = useMemo(
    () => ({ activeProfile: profile, activeExpiration: expiration, optionLegs, underlyingLegs }),
    [profile, expiration, optionLegs, underlyingLegs],
  );
  const isSending = useTicketProgress(order.ticketId) !== undefined;
  const area = document.getElementById('workspace-drawing-area');
  if (!ticket || isSending || !area) return null;
  return createPortal(
    <TabTicketPanel
      key={ticket.id}
      ownerId={`option-strategy-order:${widgetId}`}
      ticket={ticket}
      changeTicket={changeTicket}
      greeksSnapshot={greeksSnapshot}
      analysisContext={analysisContext}
    />,
    area,
  );
}

/** A tab shows one trading dialog at a time. */
function TabTicketPanel(props: ChainTicketPanelProps) {
  const { ticket, changeTicket } = props;
  useExclusiveTradingDialog('option-strategy-order', true, () => changeTicket(ticket.id, withoutLegs));
  return <ChainTicketPanel {...props} />;
}
