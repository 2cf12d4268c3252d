import { useEffect, useEffectEvent, useRef } from 'react';
import type { PanelOffset } from '@/components/floating-panel/panel-place';
import type { TicketAnalysisContext } from '../figures/analysis-legs';
import type { GreeksSnapshot } from '../figures/cash-greeks';
import { showOrderNotice } from '../sending/order-notice';
import type { useTicketSender } from '../sending/use-ticket-sender';
import type { OrderTicketDraft } from '../ticket/ticket-draft';
import { OrderTicketContent } from './OrderTicketContent';
import { OrderTicketPanelShell } from './OrderTicketPanelShell';
import { StrategyOrderTicketBody } from './StrategyOrderTicketBody';
import { useOrderConfirmDraft } from './use-order-confirm-draft';
import { useTicketKeys } from './use-ticket-keys';

interface Props {
  ownerId: string;
  ticket: OrderTicketDraft;
  isAmending: boolean;
  /** It was open already, and comes back with its page. */
  isBack: boolean;
  sender: ReturnType<typeof useTicketSender>;
  offset: PanelOffset;
  onOffsetChange: (offset: PanelOffset) => void;
  onDismiss: () => void;
  onKeep?: (ticket: OrderTicketDraft) => void;
  greeksSnapshot?: GreeksSnapshot;
  analysisContext?: TicketAnalysisContext;
  notice?: string;
}

/** The floating panel of one ticket, from its opening until the user sends or closes it. */
export function OrderConfirmPanel(props: Props) {
  const { ticket, isAmending, isBack, sender, onDismiss, onKeep, greeksSnapshot } = props;
  const confirm = useOrderConfirmDraft(props);
  const { draft, latest } = confirm;

  const submit = () => {
    const { draft: shown, orders, refusal } = latest.current;
    if (isAmending) return;
    if (refusal !== undefined) {
      const title = shown.replaceCancelInput ? '改单未执行' : '下单失败';
      showOrderNotice({ tone: 'error', title, description: refusal }, `order-refusal:${refusal}`);
    } else if (shown.replaceCancelInput) {
      void sender.amend(shown);
    } else if (orders.length > 0) {
      void sender.sendNew(orders);
    }
  };

  // The market would price a leg anew that isn't marked.
  const keep = useEffectEvent(() => {
    const { draft: edited } = latest.current;
    const legs = edited.legs.map((leg) => ({ ...leg, isPriced: confirm.pricedLegIds.has(leg.id) }));
    onKeep?.({ ...edited, legs });
  });
  useEffect(() => () => keep(), []);

  const panel = useRef<HTMLElement>(null);
  const isStrategy = draft.mode === 'strategy';
  const onKeyDown = useTicketKeys({
    panel,
    takesFocus: !(isStrategy && isBack),
    onSubmit: submit,
    onCancel: () => {
      if (!isAmending) onDismiss();
    },
  });
  const Body = isStrategy ? StrategyOrderTicketBody : OrderTicketContent;
  return (
    <OrderTicketPanelShell
      ariaLabel={ticket.title}
      elementRef={panel}
      placement={isStrategy ? 'top-right' : 'center'}
      offset={props.offset}
      onOffsetChange={props.onOffsetChange}
      onKeyDown={onKeyDown}
      {...(isStrategy && { widthClassName: 'w-[calc(34rem+24px)]' })}
    >
      {(headerProps) => (
        <Body
          ticket={draft}
          loading={isAmending}
          marginPreview={confirm.margin?.preview}
          marginPreviewLoading={confirm.margin?.loading}
          canSubmit={confirm.canSubmit}
          submitDisabledReason={confirm.refusal}
          headerProps={headerProps}
          onTicketChange={confirm.onTicketChange}
          onCancel={onDismiss}
          onSubmit={submit}
          greeksSnapshot={greeksSnapshot}
          analysisContext={props.analysisContext}
          notice={props.notice}
        />
      )}
    </OrderTicketPanelShell>
  );
}
