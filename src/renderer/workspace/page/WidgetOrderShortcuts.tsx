import { OctagonX } from 'lucide-react';
import { toast } from '@/components/toast/toast';
import { isTextEntryTarget } from '@/ui/text-entry';
import { KEYBOARD_SHORTCUTS } from '../../help/shortcuts/keyboard-shortcuts';
import { useKeyboardShortcut } from '../../help/shortcuts/use-keyboard-shortcut';
import { useWidgetOrderShortcutStore } from '../../order-tickets/widget-order-shortcuts';
import { useCtpSession } from '../../trading/provider/hooks';
import { isBlockingDialogOpen } from './blocking-dialog';

const refuse = (reason: string) => toast(reason, { icon: <OctagonX className="size-4" /> });

/** The keys for buying and selling; they trade what the widget shows that was pressed last. */
export function WidgetOrderShortcuts() {
  const { status } = useCtpSession();
  const order = (event: KeyboardEvent) => {
    if (isTextEntryTarget(event.target) || isBlockingDialogOpen()) return;
    event.preventDefault();
    const { focusedWidgetId, targets } = useWidgetOrderShortcutStore.getState();
    if (focusedWidgetId === null) refuse('请先点击一个合约组件');
    else if (!targets[focusedWidgetId]) refuse('当前组件没有选中合约');
    // A ticket that no panel shows would wait unseen and turn up later.
    else refuse('快捷下单尚未开放');
  };
  const { buy, sell } = KEYBOARD_SHORTCUTS;
  useKeyboardShortcut(
    [
      { binding: buy.binding, onKeyDown: order },
      { binding: sell.binding, onKeyDown: order },
    ],
    status === 'ready',
  );
  return null;
}
