import { XIcon } from 'lucide-react';
import { useMemo, useRef } from 'react';
import { findClosableLots } from '@/ctp-trading/orders/closable-lots';
import { isWaitingStop } from '@/ctp-trading/records/conditional-order';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { Kbd, KbdGroup } from '@/ui/Kbd';
import { useExclusiveTradingDialog } from '../../../ground/desk/tabs/use-exclusive-trading-dialog';
import { getKeyboardShortcutKeys, KEYBOARD_SHORTCUTS } from '../../../ground/shortcuts/keyboard-shortcuts';
import { OrderTicketPanelShell } from '../../../shared/order-tickets/panel/OrderTicketPanelShell';
import { CONFIRM_ATTRIBUTE } from '../../../shared/order-tickets/panel/TicketConfirm';
import { TicketWarnings } from '../../../shared/order-tickets/panel/TicketWarnings';
import { useTicketKeys } from '../../../shared/order-tickets/panel/use-ticket-keys';
import { showOrderNotice } from '../../../shared/order-tickets/sending/order-notice';
import {
  createStopOrderForm,
  describeNextDay,
  describeProtection,
  describeStopOrder,
  findStopOrderRefusal,
  limitVolume,
  type StopOrderForm,
  termsOf,
  toConditionalOrderInput,
} from '../../../shared/order-tickets/stop-orders/stop-order-form';
import type { StopOrderRequest } from '../../../shared/order-tickets/stop-orders/stop-order-request';
import { submitStopOrder } from '../../../shared/order-tickets/stop-orders/submit-stop-order';
import {
  describeHeldLots,
  describeRivalStops,
  leaveStoppedLots,
} from '../../../shared/order-tickets/ticket/contended-lots';
import { isAutoOffset } from '../../../shared/order-tickets/ticket/order-options';
import { useSessionEnd } from '../../../shared/order-tickets/ticket/use-session-end';
import { useOrderPanelOffset } from '../../../shared/order-tickets/ticket/workspace-order-ticket';
import {
  useCtpTradingActions,
  useCtpTradingSessionView,
  useCtpTradingState,
} from '../../../shared/trading/provider/hooks';
import { StopOrderFields } from './StopOrderFields';
import { useStopOrderMargin } from './use-stop-order-margin';

interface Props {
  request: StopOrderRequest;
  /** What the user has changed so far; all else follows the stop order that is changed. */
  edits: Partial<StopOrderForm>;
  onEdit: (patch: Partial<StopOrderForm>) => void;
  onClose: () => void;
}

/** Makes a stop order, or changes one. Floats above the workspace, which stays in use, as tickets do. */
export function ConditionalOrderDialog({ request: opened, edits, onEdit, onClose }: Props) {
  const { instrumentId, side, conditionalId } = opened;
  const actions = useCtpTradingActions();
  const positions = useCtpTradingState((state) => state.positions);
  const positionCombines = useCtpTradingState((state) => state.positionCombines);
  const instruments = useCtpTradingState((state) => state.instruments);
  const changed = useCtpTradingState(({ conditionalOrders }) =>
    conditionalOrders.find((order) => order.conditionalId === conditionalId),
  );
  const request = useMemo(() => (changed ? { ...opened, ...termsOf(changed) } : opened), [opened, changed]);
  const asked = { ...createStopOrderForm(request), ...edits };
  const { offset, onOffsetChange } = useOrderPanelOffset('center', 'conditional-order');
  useExclusiveTradingDialog('conditional-order', true, onClose);
  useSessionEnd(onClose);

  const { hedgeFlag, volume } = asked;
  const lots = findClosableLots({ positions, positionCombines }, instrumentId, side, hedgeFlag);
  const stops = useCtpTradingState(({ conditionalOrders }) => conditionalOrders);
  const wanted =
    request.closeOnlyOffsets && isAutoOffset(asked.offset)
      ? leaveStoppedLots({ ...request, hedgeFlag }, { volume, lots }, stops)
      : { volume, lots };
  const { form, warning } = limitVolume({ ...asked, volume: wanted.volume }, request, instruments);
  const input = toConditionalOrderInput(form, request, wanted.lots);
  // Like every ticket, it waits for an interrupted session instead of being refused and gone.
  const { gateTitle } = useCtpTradingSessionView();
  const isSettled = useCtpTradingState(
    ({ conditionalOrders }) =>
      conditionalId !== undefined &&
      !conditionalOrders.some((order) => order.conditionalId === conditionalId && isWaitingStop(order)),
  );
  const refusal =
    gateTitle || (isSettled ? '该条件单已触发、撤销或删除，不能再修改' : findStopOrderRefusal(form, request));
  const protection = describeProtection(input, lots, form.volume);
  const heldLots = useCtpTradingState(({ orders }) => describeHeldLots(input, lots, orders));
  const rivalStops = describeRivalStops(input, lots, stops, conditionalId);
  const marginText = useStopOrderMargin(request, input);

  const isSent = useRef(false);
  const submit = () => {
    if (refusal !== undefined || isSent.current) return;
    isSent.current = true;
    onClose();
    // A lost answer takes seconds to be missed: until then the user must not think that nothing was sent.
    const noticeId = `conditional-order:${request.id}`;
    const description = describeStopOrder(input, request);
    showOrderNotice({ tone: 'loading', title: '条件单提交中', description }, noticeId);
    void submitStopOrder(input, conditionalId, actions).then((notice) => showOrderNotice(notice, noticeId));
  };

  const panel = useRef<HTMLElement>(null);
  const onKeyDown = useTicketKeys({ panel, takesFocus: true, onSubmit: submit, onCancel: onClose });
  const title = request.title ?? (conditionalId === undefined ? '条件单' : '修改条件单');
  return (
    <OrderTicketPanelShell
      ariaLabel={title}
      elementRef={panel}
      placement="center"
      offset={offset}
      onOffsetChange={onOffsetChange}
      onKeyDown={onKeyDown}
    >
      {({ className, ...dragHandle }) => (
        <>
          <header
            {...dragHandle}
            className={cn(
              'flex h-9 shrink-0 items-center border-b border-line bg-muted pr-1.5 pl-3',
              className,
            )}
          >
            <h2 className="min-w-0 flex-1 truncate text-sm font-semibold">
              {title} {instrumentId}
            </h2>
            <Button size="icon-mini" variant="ghost" aria-label="关闭" onClick={onClose}>
              <XIcon />
            </Button>
          </header>
          <div className="grid min-h-0 flex-1 gap-1.5 overflow-y-auto p-3 text-xs">
            <StopOrderFields
              request={request}
              form={warning ? form : asked}
              marginText={marginText}
              onChange={onEdit}
            />
            {warning && (
              <p role="status" className="w-84 text-2xs text-warning">
                {warning}
              </p>
            )}
            {protection && (
              <p
                role="status"
                className={cn('w-84 text-2xs', protection.isShort ? 'text-warning' : 'text-muted-foreground')}
              >
                {protection.text}
              </p>
            )}
            <TicketWarnings texts={[heldLots, rivalStops, describeNextDay(input)]} />
          </div>
          <footer className="grid shrink-0 gap-2 border-t border-line p-3">
            {refusal && (
              <p role="status" className="text-2xs text-warning">
                {refusal}
              </p>
            )}
            <div className="flex gap-2">
              <Button size="sm" variant="secondary" onClick={onClose}>
                取消
                <Kbd>Esc</Kbd>
              </Button>
              <Button
                size="sm"
                variant={side === 'BUY_STP' ? 'buy' : 'sell'}
                className="min-w-0 flex-1 tabular-nums"
                disabled={refusal !== undefined}
                onClick={submit}
                onKeyDown={(event) => event.repeat && event.preventDefault()}
                {...{ [CONFIRM_ATTRIBUTE]: '' }}
              >
                <span className="truncate">{describeStopOrder(input, request)}</span>
                <KbdGroup>
                  {getKeyboardShortcutKeys(KEYBOARD_SHORTCUTS.submitOrder).map((key) => (
                    <Kbd key={key}>{key}</Kbd>
                  ))}
                </KbdGroup>
              </Button>
            </div>
          </footer>
        </>
      )}
    </OrderTicketPanelShell>
  );
}
