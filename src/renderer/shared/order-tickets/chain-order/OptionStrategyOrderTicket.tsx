/*
 * Decides whether the ticket for the legs picked in one chain is on the screen, and draws it
 * through a portal into the workspace's drawing area. The picked order is turned into a ticket,
 * which shows only while this widget has its turn and nothing of it is being sent. While the panel
 * is away this component stays mounted and remembers the pick it was hidden with, and from that
 * the panel learns whether it came back without a new pick.
 */
import { useMemo, useState } from 'react';
import { createPortal } from 'react-dom';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { GreeksSnapshot } from '../figures/cash-greeks';
import { useTicketProgress } from '../sending/ticket-progress';
import { ChainTicketPanel } from './ChainTicketPanel';
import { useChainOrder, useTicketTurn, useWaitingLegs } from './chain-orders';
import { describeOtherLegs } from './picked-legs';
import { useChainTicket } from './use-chain-ticket';

interface Props {
  widgetId: string;
  profile: ProductProfile;
  expiration: string;
  greeksSnapshot?: GreeksSnapshot;
}

/** The ticket of the legs that are picked in a chain, above the workspace. It is there as long as there are legs. */
export function OptionStrategyOrderTicket({ widgetId, profile, expiration, greeksSnapshot }: Props) {
  const { tabId, order, changeTicket } = useChainOrder(widgetId, profile.productUnd);
  const { optionLegs, underlyingLegs, pickedAt } = order;
  const ticket = useChainTicket(order, profile);
  const hasTurn = useTicketTurn(tabId, widgetId);
  const otherLegs = useWaitingLegs(widgetId);
  const analysisContext = useMemo(
    () => ({ activeProfile: profile, activeExpiration: expiration, optionLegs, underlyingLegs }),
    [profile, expiration, optionLegs, underlyingLegs],
  );
  const isSending = useTicketProgress(order.ticketId) !== undefined;
  // Another pick shows the ticket because the user wants it; else it comes back by itself.
  const [hiddenSince, setHiddenSince] = useState<number>();
  // Setting state during render makes React render again at once. The comparison ends this, as the
  // next pass finds both values equal.
  if (ticket && !hasTurn && hiddenSince !== pickedAt) setHiddenSince(pickedAt);
  const area = document.getElementById('workspace-drawing-area');
  // Sending takes the panel away at once, so the same order can't be submitted from it twice.
  if (!ticket || !hasTurn || isSending || !area) return null;
  return createPortal(
    <ChainTicketPanel
      key={ticket.id}
      ownerId={`option-strategy-order:${widgetId}`}
      area={`[gs-id="${CSS.escape(widgetId)}"]`}
      ticket={ticket}
      isBack={hiddenSince === pickedAt}
      changeTicket={changeTicket}
      greeksSnapshot={greeksSnapshot}
      analysisContext={analysisContext}
      notice={describeOtherLegs(otherLegs)}
    />,
    area,
  );
}
