import type { HTMLAttributes } from 'react';
import type { OrderMarginPreview } from '@/ctp-trading/requests/margin-preview';
import type { TicketAnalysisContext } from '../figures/analysis-legs';
import type { GreeksSnapshot } from '../figures/cash-greeks';
import type { OrderTicketDraft } from '../ticket/ticket-draft';

/** What the host of a ticket gives to whatever shows it. */
export interface OrderTicketBodyProps {
  ticket: OrderTicketDraft;
  /** An order is on its way: nothing can be changed or sent. */
  loading: boolean;
  /** Both are absent when the ticket opens no position. */
  marginPreview?: OrderMarginPreview | undefined;
  marginPreviewLoading?: boolean;
  canSubmit: boolean;
  submitDisabledReason?: string | undefined;
  /** For the handle by which the panel is dragged. */
  headerProps: HTMLAttributes<HTMLElement>;
  onTicketChange: (next: OrderTicketDraft) => void;
  onCancel: () => void;
  onSubmit: () => void;
  greeksSnapshot?: GreeksSnapshot | undefined;
  /** Of a strategy's ticket. */
  analysisContext?: TicketAnalysisContext | undefined;
  /** What the user should know of this ticket. */
  notice?: string | undefined;
}
