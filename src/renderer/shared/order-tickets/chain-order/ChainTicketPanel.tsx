import { useEffect, useEffectEvent, useRef } from 'react';
import { useCtpOrderRuntime } from '../../trading/provider/hooks';
import type { TicketAnalysisContext } from '../figures/analysis-legs';
import type { GreeksSnapshot } from '../figures/cash-greeks';
import { OrderTicketPanelShell } from '../panel/OrderTicketPanelShell';
import { StrategyOrderTicketBody } from '../panel/StrategyOrderTicketBody';
import { useOrderConfirmDraft } from '../panel/use-order-confirm-draft';
import { useTicketKeys } from '../panel/use-ticket-keys';
import { showOrderNotice } from '../sending/order-notice';
import { tellOfOrders } from '../sending/tell-of-orders';
import { readTicketProgress, setTicketProgress } from '../sending/ticket-progress';
import { UNDER_WAY } from '../sending/use-ticket-sender';
import type { OrderTicketDraft } from '../ticket/ticket-draft';
import type { LegOrder } from '../ticket/ticket-orders';
import { useOrderPanelOffset } from '../ticket/workspace-order-ticket';
import { type ChainOrder, withLegsOf, withoutLegs, withTerms } from './picked-legs';
import { sendChainOrder } from './send-chain-order';
import { useKeyToTicket } from './use-key-to-ticket';
import { useQuietReturn } from './use-quiet-return';

interface Props {
  /** Under this name the ticket has quotes sent; unique within the window. */
  ownerId: string;
  ticket: OrderTicketDraft;
  /** It was hidden, and nothing that the user did to it has brought it back. */
  isBack?: boolean;
  /** Changes this very order, and none that has taken its place. */
  changeTicket: (ticketId: string, change: (order: ChainOrder) => ChainOrder) => void;
  greeksSnapshot: GreeksSnapshot | undefined;
  analysisContext: TicketAnalysisContext;
  /** Selects the chain, where the ticket's keys are for it, too; the whole page when absent. */
  area?: string;
  /** Under this name the place of the panel is remembered; that of the tab when absent. */
  panelId?: string;
  /** Hears what the ticket would send, at first and after every edit. */
  onDraftChange?: (draft: OrderTicketDraft) => void;
  /** What the user should know of this ticket. */
  notice?: string | undefined;
}

/** Legs are picked with single clicks, not typed. */
const MARGIN_QUIET_MS = 250;

/** The ticket of legs that are picked beside it, in a chain that stays in use. */
export function ChainTicketPanel(props: Props) {
  const { ownerId, ticket, changeTicket, greeksSnapshot, analysisContext, area } = props;
  const { submitTicket } = useCtpOrderRuntime();
  const ticketId = ticket.id;
  const drop = () => changeTicket(ticketId, withoutLegs);
  const confirm = useOrderConfirmDraft({
    ownerId,
    ticket,
    isAmending: false,
    onDismiss: drop,
    marginQuietMs: MARGIN_QUIET_MS,
  });
  const { draft, latest } = confirm;
  const tellDraft = useEffectEvent((next: OrderTicketDraft) => props.onDraftChange?.(next));
  useEffect(() => tellDraft(draft), [draft]);

  // Another tab is looked at, or the order goes out: what was settled here is wanted again.
  const keepTerms = useEffectEvent(() =>
    changeTicket(ticketId, (order) => withTerms(order, latest.current.draft, confirm.pricedLegIds)),
  );
  useEffect(() => () => keepTerms(), []);

  const send = async (orders: readonly LegOrder[]) => {
    if (readTicketProgress(ticketId)) return;
    setTicketProgress(ticketId, { stage: 'sending' });
    const noticeId = `ticket:${ticketId}`;
    showOrderNotice(UNDER_WAY, noticeId);
    const { describe, legs, wasBusy } = await sendChainOrder(orders, submitTicket);
    tellOfOrders(describe, legs, noticeId);
    // Whatever came of it, no leg of this order is left for the next one.
    if (!wasBusy) drop();
    setTicketProgress(ticketId, undefined);
  };
  const submit = () => {
    const { orders, refusal: description } = latest.current;
    if (description !== undefined) {
      showOrderNotice({ tone: 'error', title: '下单失败', description }, `order-refusal:${description}`);
    } else if (orders.length > 0) {
      void send(orders);
    }
  };

  const panel = useRef<HTMLElement>(null);
  const onKeyDown = useTicketKeys({ panel, takesFocus: false, area, onSubmit: submit, onCancel: drop });
  const { canSubmit } = confirm;
  useKeyToTicket({ panel, widget: props.area, legs: draft.legs, canSubmit, onSubmit: submit });
  useQuietReturn(props.isBack ?? false);
  const { offset, onOffsetChange } = useOrderPanelOffset('top-right', props.panelId);
  return (
    <OrderTicketPanelShell
      ariaLabel={ticket.title}
      elementRef={panel}
      placement="top-right"
      widthClassName="w-[calc(34rem+24px)]"
      offset={offset}
      onOffsetChange={onOffsetChange}
      onKeyDown={onKeyDown}
    >
      {(headerProps) => (
        <StrategyOrderTicketBody
          ticket={draft}
          loading={false}
          marginPreview={confirm.margin?.preview}
          marginPreviewLoading={confirm.margin?.loading}
          canSubmit={confirm.canSubmit}
          submitDisabledReason={confirm.refusal}
          headerProps={headerProps}
          onTicketChange={(next) => {
            confirm.onTicketChange(next);
            changeTicket(ticketId, (order) => withLegsOf(order, next));
          }}
          onCancel={drop}
          onSubmit={submit}
          greeksSnapshot={greeksSnapshot}
          analysisContext={analysisContext}
          notice={props.notice}
        />
      )}
    </OrderTicketPanelShell>
  );
}
