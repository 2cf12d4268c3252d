import { useEffectEvent, useId, useLayoutEffect } from 'react';
import { workspaceOrderDialogStore } from './trading-dialog-slots';
import { useWorkspaceStore } from './workspace-store';

/** The dialogs that share the slot of a tab, beside the confirmation of a single order. */
export type TradingDialogScope =
  | 'order-cancel'
  | 'exec-order-cancel'
  | 'conditional-order'
  | 'position-exercise'
  | 'position-batch'
  | 'chart-order-cancel'
  | 'chart-order-reprice';

/**
 * A tab shows one trading dialog at a time: while this one is open it holds the slot of the tab in which it
 * opened, and it is dismissed when another takes the slot.
 */
export function useExclusiveTradingDialog(
  scope: TradingDialogScope,
  isOpen: boolean,
  onDismiss: () => void,
): void {
  const dialogId = `${scope}:${useId()}`;
  const dismiss = useEffectEvent(onDismiss);
  useLayoutEffect(() => {
    const { activeTabId } = useWorkspaceStore.getState();
    if (!isOpen || !activeTabId) return;
    const { claim, clear } = workspaceOrderDialogStore.getState();
    claim(activeTabId, dialogId, () => dismiss());
    return () => clear(activeTabId, dialogId);
  }, [isOpen, dialogId]);
}
