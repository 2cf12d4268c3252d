// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { useState } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { workspaceOrderDialogStore } from './trading-dialog-slots';
import { useExclusiveTradingDialog } from './use-exclusive-trading-dialog';
import { useWorkspaceStore } from './workspace-store';
import type { WorkspaceTab } from './workspace-tab';

const tab = (id: string) => ({ id, name: id, sort: 0, widgets: [] }) as unknown as WorkspaceTab;
const holder = (tabId: string) => workspaceOrderDialogStore.getState().byTabId[tabId]?.dialogId;

/** A dialog component as it behaves: dismissing it closes it. */
function openDialog(scope: Parameters<typeof useExclusiveTradingDialog>[0]) {
  const dismissed = vi.fn();
  const view = renderHook(
    ({ onDismiss }) => {
      const [isOpen, setIsOpen] = useState(true);
      useExclusiveTradingDialog(scope, isOpen, () => {
        setIsOpen(false);
        onDismiss();
      });
      return () => setIsOpen(false);
    },
    { initialProps: { onDismiss: dismissed } },
  );
  return { dismissed, ...view };
}

beforeEach(() => useWorkspaceStore.getState().setTabs([tab('a'), tab('b')]));

test('a tab shows one trading dialog at a time, and other tabs keep theirs', () => {
  const { switchTab, setTabs } = useWorkspaceStore.getState();
  switchTab('a');
  const cancel = openDialog('order-cancel');
  switchTab('b');
  const other = openDialog('order-cancel');
  expect(cancel.dismissed).not.toHaveBeenCalled();
  switchTab('a');
  const batch = openDialog('position-batch');
  expect(cancel.dismissed).toHaveBeenCalledOnce();
  expect(other.dismissed).not.toHaveBeenCalled();
  expect(holder('a')).toMatch(/^position-batch:/);

  const latest = vi.fn();
  batch.rerender({ onDismiss: latest });
  act(() => workspaceOrderDialogStore.getState().claim('a', 'single-order-confirm', () => {}));
  expect(latest).toHaveBeenCalledOnce();
  expect(batch.dismissed).not.toHaveBeenCalled();
  batch.unmount();
  expect(holder('a')).toBe('single-order-confirm');

  setTabs([tab('b')]);
  expect([holder('a'), holder('b')]).toEqual([undefined, expect.stringMatching(/^order-cancel:/)]);
  act(() => other.result.current());
  expect(holder('b')).toBeUndefined();
});
