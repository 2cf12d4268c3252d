import { useState } from 'react';
import type { PanelOffset } from '@/components/floating-panel/panel-place';
import type { TicketAnalysisContext } from '../figures/analysis-legs';
import type { GreeksSnapshot } from '../figures/cash-greeks';
import { CloseReplaceDialog } from '../panel/CloseReplaceDialog';
import { OrderConfirmPanel } from '../panel/OrderConfirmPanel';
import { useTicketProgress } from '../sending/ticket-progress';
import { useTicketSender } from '../sending/use-ticket-sender';
import type { OrderTicketDraft } from '../ticket/ticket-draft';
import { useSessionEnd } from '../ticket/use-session-end';

export interface CtpOrderConfirmHostProps {
  /** Under this name the ticket has quotes sent; unique within the window. */
  ownerId: string;
  ticket: OrderTicketDraft | null;
  /** Closes that ticket for good, and no other that has taken its place. */
  onDismiss: (ticketId: string) => void;
  /** Gets the ticket as it was edited last, when its panel goes and the ticket does not. */
  onKeep?: (ticket: OrderTicketDraft) => void;
  initialOffset?: PanelOffset;
  onOffsetChange?: (offset: PanelOffset) => void;
  greeksSnapshot?: GreeksSnapshot;
  /** Of a strategy's ticket. */
  analysisContext?: TicketAnalysisContext;
  /** What the user should know of this ticket. */
  notice?: string;
  /** True when absent */
  dismissOnSessionEnd?: boolean;
}

/** Shows a ticket for confirmation and carries it out. Each ticket has a host of its own. */
export function CtpOrderConfirmHost({ ticket, ...props }: CtpOrderConfirmHostProps) {
  const [firstId] = useState(ticket?.id);
  return ticket && <TicketHost key={ticket.id} ticket={ticket} isBack={ticket.id === firstId} {...props} />;
}

const UNMOVED: PanelOffset = { x: 0, y: 0 };

type TicketHostProps = CtpOrderConfirmHostProps & {
  ticket: OrderTicketDraft;
  /** It was open already, and comes back with its page. */
  isBack: boolean;
};

function TicketHost({ ticket, onDismiss, dismissOnSessionEnd = true, ...props }: TicketHostProps) {
  const [offset, setOffset] = useState(props.initialOffset ?? UNMOVED);
  const dismiss = () => onDismiss(ticket.id);
  const sender = useTicketSender({ ticketId: ticket.id, onDismiss });
  const progress = useTicketProgress(ticket.id);

  useSessionEnd(() => dismissOnSessionEnd && dismiss());

  // Nothing hidden may stay: whatever looks like a dialog switches the order keys off.
  if (progress?.stage === 'sending') return null;
  if (progress && 'candidate' in progress) {
    return (
      <CloseReplaceDialog
        // Each question is one of its own: a second click must not answer the next.
        key={progress.candidate.intentId}
        candidate={progress.candidate}
        isRunning={progress.stage === 'replacing'}
        onConfirm={() => void sender.replace(progress.candidate)}
        onBack={sender.dropCandidate}
        onClose={() => {
          sender.dropCandidate();
          dismiss();
        }}
      />
    );
  }
  return (
    <OrderConfirmPanel
      {...props}
      ticket={ticket}
      offset={offset}
      sender={sender}
      isAmending={progress?.stage === 'amending'}
      onDismiss={dismiss}
      onOffsetChange={(next) => {
        setOffset(next);
        props.onOffsetChange?.(next);
      }}
    />
  );
}
