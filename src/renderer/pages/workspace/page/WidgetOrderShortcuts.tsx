/*
 * Listens for the buy and sell keys and draws nothing itself. A key press looks up the focused
 * widget in the shared shortcut store, takes that widget's target and opens a single order ticket
 * for it on the side of the key. If there is no focused widget or no target, a toast says so and
 * no ticket opens.
 */
import { OctagonX } from 'lucide-react';
import { toast } from '@/components/toast/toast';
import type { OrderSide } from '@/strategy-core/legs/leg-types';
import { isTextEntryTarget } from '@/ui/text-entry';
import { KEYBOARD_SHORTCUTS } from '../../../ground/shortcuts/keyboard-shortcuts';
import { useKeyboardShortcut } from '../../../ground/shortcuts/use-keyboard-shortcut';
import { isBlockingDialogOpen } from '../../../ground/window/blocking-dialog';
import { useOpenSingleOrderTicket } from '../../../shared/order-tickets/hosts/use-open-single-order-ticket';
import { useWidgetOrderShortcutStore } from '../../../shared/order-tickets/order-keys/widget-order-shortcuts';
import { useCtpSession, useCtpTradingState } from '../../../shared/trading/provider/hooks';

const refuse = (reason: string) => toast(reason, { icon: <OctagonX className="size-4" /> });

/** The keys for buying and selling; they trade what the widget shows that was pressed last. */
export function WidgetOrderShortcuts() {
  const { status } = useCtpSession();
  const openTicket = useOpenSingleOrderTicket(useCtpTradingState((state) => state.instruments));
  // The order of the checks matters: a key meant for a text field or an open dialog returns before
  // preventDefault, so it keeps its usual effect. From there on the key counts as used, even if
  // the order is then refused.
  const order = (event: KeyboardEvent, side: OrderSide) => {
    if (isTextEntryTarget(event.target) || isBlockingDialogOpen()) return;
    event.preventDefault();
    // Read at the moment of the press instead of subscribed to, so a change of focus or target
    // needs no new rendering and the handler still sees the latest state.
    const { focusedWidgetId, targets } = useWidgetOrderShortcutStore.getState();
    if (focusedWidgetId === null) return refuse('请先点击一个合约组件');
    const target = targets[focusedWidgetId];
    if (!target) return refuse('当前组件没有选中合约');
    openTicket({
      ...target,
      side,
      defaultPriceMode: 'opponent',
      fallbackPrice: 0,
      openCloseMode: 'AUTO_TODAY_FIRST',
      analyticsSource: 'widget-shortcut',
    });
  };
  const { buy, sell } = KEYBOARD_SHORTCUTS;
  // Outside the ready status the keys are left alone altogether: no ticket, no toast, no
  // preventDefault.
  useKeyboardShortcut(
    [
      { binding: buy.binding, onKeyDown: (event) => order(event, 'buy') },
      { binding: sell.binding, onKeyDown: (event) => order(event, 'sell') },
    ],
    status === 'ready',
  );
  return null;
}
