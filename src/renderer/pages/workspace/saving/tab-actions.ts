import { ApiError, isFateUnknown } from '@/http/client/api-error';
import type { WorkspaceTab } from '../../../ground/desk/tabs/workspace-tab';
import { createNewTabs } from './new-tabs';
import { createTabRequests, type TabActionsDeps } from './tab-requests';

export type TabActions = ReturnType<typeof createTabActions>;

/** What changes the set of tabs, here and on the service. */
export function createTabActions(deps: TabActionsDeps) {
  const { store, layouts, autoSave, deletedHere, tell, onTabDeleted } = deps;
  const requests = createTabRequests(deps);
  const { openTabs, during, tellFailure, sendOrder } = requests;
  const newTabs = createNewTabs(deps, requests);

  /** Leaves a tab that stands in a window of its own; a desk without any other gets a blank one. */
  async function showAttachedTab(near: number): Promise<void> {
    const { activeTabId, detachedTabIds, switchTab } = store.getState();
    const isAttached = ({ id }: WorkspaceTab) => !detachedTabIds.includes(id);
    if (!openTabs().some(isAttached)) await newTabs.createBlankTab();
    else if (activeTabId !== null && detachedTabIds.includes(activeTabId)) {
      const next = openTabs().slice(0, near).findLast(isAttached) ?? openTabs().find(isAttached);
      if (next) switchTab(next.id);
    }
  }

  /** Also takes the layout off the service, for good. */
  async function deleteTab(tabId: string): Promise<boolean> {
    const index = openTabs().findIndex(({ id }) => id === tabId);
    const name = openTabs()[index]?.name;
    return during('isDeletingTab', async () => {
      await autoSave.suspendTab(tabId);
      try {
        await layouts.remove(tabId);
      } catch (error) {
        const isGone = error instanceof ApiError && error.status === 404;
        if (!isGone) {
          if (isFateUnknown(error)) deletedHere.add(tabId);
          autoSave.resumeTab(tabId);
          tellFailure(name === undefined ? '删除标签页失败' : `“${name}”标签页删除失败`, error);
          return false;
        }
      }
      autoSave.forgetTab(tabId);
      store.getState().removeTab(tabId);
      onTabDeleted(tabId);
      const remaining = openTabs().length;
      await showAttachedTab(index);
      if (remaining > 0) await sendOrder().catch(() => tell('标签页排序同步失败'));
      return true;
    });
  }

  /** The moved tab takes the place of the other. */
  async function reorderTabs(fromId: string, toId: string): Promise<void> {
    const before = openTabs();
    store.getState().reorderTabs(fromId, toId);
    if (openTabs() === before) return;
    try {
      await sendOrder();
    } catch (error) {
      store.getState().restoreTabOrder(before.map(({ id }) => id));
      tellFailure('标签页排序失败，已恢复', error);
    }
  }

  return { ...newTabs, deleteTab, reorderTabs, sendOrder };
}
