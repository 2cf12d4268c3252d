import { useRef, useState } from 'react';
import type { PriceMode } from '@/ctp-trading/records/conditional-order';
import { hasLiveQuotes } from '@/ctp-trading/records/session-health';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { Kbd, KbdGroup } from '@/ui/Kbd';
import { useExclusiveTradingDialog } from '../../../ground/desk/tabs/use-exclusive-trading-dialog';
import { getKeyboardShortcutKeys, KEYBOARD_SHORTCUTS } from '../../../ground/shortcuts/keyboard-shortcuts';
import { OrderTicketPanelShell } from '../../../shared/order-tickets/panel/OrderTicketPanelShell';
import { CONFIRM_ATTRIBUTE } from '../../../shared/order-tickets/panel/TicketConfirm';
import { TicketWarnings } from '../../../shared/order-tickets/panel/TicketWarnings';
import { useTicketKeys } from '../../../shared/order-tickets/panel/use-ticket-keys';
import { PRICE_MODE_OPTIONS } from '../../../shared/order-tickets/prices/price-modes';
import { useCtpTradingSessionView, useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { BatchOrdersTable } from './BatchOrdersTable';
import type { BatchAction } from './model/batch-draft';
import {
  countClosedDeclarations,
  describeClosedPositions,
  describeLotsInOrders,
  describeNewPositions,
  describeWaitingStops,
} from './model/closed-positions';
import { QUOTES_STOPPED } from './submit-batch';
import { useBatchPrices } from './use-batch-prices';
import { type BatchRequest, usePositionBatch } from './use-position-batch';

const ACTION_COPY: Readonly<Record<BatchAction, { title: string; confirm: string }>> = {
  close: { title: '批量平仓确认', confirm: '确认平仓' },
  lock: { title: '批量锁仓确认', confirm: '确认锁仓' },
  reverse: { title: '批量反手确认', confirm: '确认反手' },
};

interface Props {
  request: BatchRequest;
  widgetId: string;
  onClose: () => void;
  /** What was asked for has been sent, or may have been. */
  onDone: () => void;
}

/** Shows what a batch sends, and asks for the price that it is sent at. It opens centred, at the counterparty's price. */
export function PositionsBatchConfirmDialog({ request, widgetId, onClose, onDone }: Props) {
  const { draft, addedText, submit: send } = usePositionBatch(request, onDone);
  // Like every ticket, it waits for an interrupted session.
  const { gateTitle } = useCtpTradingSessionView();
  const [mode, setMode] = useState<PriceMode>('opponent');
  const [offset, setOffset] = useState({ x: 0, y: 0 });
  const isLive = useCtpTradingState(hasLiveQuotes);
  const { unresolved, marginOf } = useBatchPrices(draft, mode, `positions-batch-confirm:${widgetId}`);
  useExclusiveTradingDialog('position-batch', true, onClose);

  const { title: batchTitle, confirm } = ACTION_COPY[draft.action];
  const title = draft.origin === 'row' ? batchTitle.replace(/^批量/, '') : batchTitle;
  const goneText = useCtpTradingState((state) => describeClosedPositions(draft.rows, state));
  const declared = useCtpTradingState(({ execOrders }) => countClosedDeclarations(draft.rows, execOrders));
  const stopNote = useCtpTradingState((state) => describeWaitingStops(draft, state));
  const lotsInOrders = useCtpTradingState((state) => describeLotsInOrders(draft, state));
  const newPositions = useCtpTradingState((state) => describeNewPositions(draft, state));
  const warnings = [
    gateTitle || (!isLive && QUOTES_STOPPED),
    declared > 0 && `其中 ${declared} 手已申报行权或弃权，平仓后申报可能因仓位不足失败`,
    lotsInOrders,
    newPositions,
    stopNote,
    addedText,
    goneText,
    isLive && unresolved.length > 0 && `无法解析价格：${unresolved.join('、')}`,
  ];
  const canSubmit = !gateTitle && isLive && draft.rows.length > 0 && unresolved.length === 0 && !goneText;
  const submit = () => {
    if (!canSubmit) return;
    // Gone before anything is sent: nobody confirms twice.
    onClose();
    void send(mode);
  };
  const panel = useRef<HTMLElement>(null);
  const onKeyDown = useTicketKeys({ panel, takesFocus: true, onSubmit: submit, onCancel: onClose });
  return (
    <OrderTicketPanelShell
      ariaLabel={title}
      elementRef={panel}
      placement="center"
      offset={offset}
      onOffsetChange={setOffset}
      widthClassName="w-[calc(34rem+24px)]"
      onKeyDown={onKeyDown}
    >
      {({ className, ...dragHandle }) => (
        <>
          <header
            {...dragHandle}
            className={cn('flex h-9 shrink-0 items-center border-b border-line bg-muted px-3', className)}
          >
            <h2 className="text-sm font-semibold">{title}</h2>
          </header>
          <div className="grid min-h-0 gap-2 overflow-y-auto p-3 text-xs">
            <fieldset aria-label="报单价格" className="flex items-center gap-1">
              <span className="mr-1 text-muted-foreground">报单价格</span>
              {PRICE_MODE_OPTIONS.map(({ value, label }) => (
                <Button
                  key={value}
                  size="mini"
                  variant="ghost"
                  aria-pressed={value === mode}
                  className={cn('bg-muted px-3', value === mode && 'bg-primary-soft text-primary-ink')}
                  onClick={() => setMode(value)}
                >
                  {label}
                </Button>
              ))}
            </fieldset>
            {draft.origin === 'all' && <p className="font-semibold">全部持仓，{draft.rows.length} 笔委托</p>}
            <BatchOrdersTable rows={draft.rows} unresolved={unresolved} marginOf={marginOf} />
          </div>
          <footer className="grid shrink-0 gap-2 border-t border-line p-3 text-2xs">
            {draft.skippedCount > 0 && (
              <p className="text-muted-foreground">
                已跳过 {draft.skippedCount} 条：{draft.skipReasons.join('；')}
              </p>
            )}
            <TicketWarnings texts={warnings} />
            <div className="flex justify-end gap-2">
              <Button size="sm" variant="secondary" onClick={onClose}>
                取消
                <Kbd>Esc</Kbd>
              </Button>
              <Button size="sm" disabled={!canSubmit} onClick={submit} {...{ [CONFIRM_ATTRIBUTE]: '' }}>
                {confirm}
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
