import { ApiError } from '@/http/client/api-error';
import type { LayoutBody, LayoutRecord } from '@/http/workspace/workspace-contract';
import { createWidgetId, resolveWidgetConfig } from '../catalogue/new-widget';
import type { PresetWorkspaceTemplate } from '../presets/preset-templates';
import {
  DEFAULT_TARVIK_LAYOUT_ICON,
  DEFAULT_TARVIK_LAYOUT_VERSION,
  toWidgetPayload,
  toWorkspaceTab,
} from '../tabs/layout-payload';
import { uniqueTabName } from '../tabs/tab-names';
import { isWidgetGroup } from '../tabs/widget-members';
import {
  canOpenMoreTabs,
  MAX_OPEN_TABS,
  TEMPLATE_EDITOR_TAB_PREFIX,
  type WorkspaceTab,
} from '../tabs/workspace-tab';
import type { AutoSave, AutoSaveDeps } from './auto-save';
import type { DeskStatus } from './desk-status';
import { getServerLayoutSignature } from './layout-signature';
import type { TrackedLayouts } from './tracked-layouts';

export type NewTab = Pick<LayoutBody, 'name' | 'widgets'> & Partial<LayoutBody>;

export interface TabActionsDeps extends Pick<AutoSaveDeps, 'store' | 'status'> {
  readonly layouts: TrackedLayouts;
  readonly autoSave: AutoSave;
  readonly refetch: () => void;
  /** Shows the user what failed. */
  readonly tell: (title: string) => void;
  /** For what is kept elsewhere of a tab that is gone for good. */
  readonly onTabDeleted: (tabId: string) => void;
}

export type TabActions = ReturnType<typeof createTabActions>;

type BusyFlag = 'isCreatingTab' | 'isDeletingTab' | 'isReorderingTabs';

const BLANK_TAB_NAME = '未命名';

/** What changes the set of tabs, here and on the service. */
export function createTabActions(deps: TabActionsDeps) {
  const { store, status, layouts, autoSave, refetch, tell, onTabDeleted } = deps;
  const openTabs = () => store.getState().openTabs;
  const isFull = () => !canOpenMoreTabs(openTabs().length);

  async function during<Result>(flag: BusyFlag, work: () => Promise<Result>): Promise<Result> {
    const set = (busy: boolean) => status.setState({ [flag]: busy } as Pick<DeskStatus, BusyFlag>);
    set(true);
    try {
      return await work();
    } finally {
      set(false);
    }
  }

  /** Without an answer nobody knows whether it was done; the list does. */
  function tellFailure(title: string, error: unknown): void {
    tell(title);
    if (!(error instanceof ApiError) || error.status === undefined) refetch();
  }

  const sendOrder = () =>
    during('isReorderingTabs', () =>
      layouts.sort(
        openTabs()
          .filter(({ id }) => !id.startsWith(TEMPLATE_EDITOR_TAB_PREFIX))
          .map(({ id, sort }) => ({ id, sort })),
      ),
    );

  function adopt(record: LayoutRecord): WorkspaceTab {
    autoSave.recordSaved(record.id, getServerLayoutSignature(record));
    return toWorkspaceTab(record);
  }

  const newBody = ({ name, ...rest }: NewTab): LayoutBody => ({
    icon: DEFAULT_TARVIK_LAYOUT_ICON,
    version: DEFAULT_TARVIK_LAYOUT_VERSION,
    activeHotkeysWidgetId: '',
    sort: openTabs().reduce((next, { sort }) => Math.max(next, sort + 1), 0),
    ...rest,
    name: uniqueTabName(
      name,
      openTabs().map((tab) => tab.name),
    ),
  });

  /** Null when there is no room, while another tab is being made, and before the tabs are known. */
  async function createTab(tab: NewTab): Promise<string | null> {
    const { loaded, isCreatingTab } = status.getState();
    if (!loaded || isCreatingTab || isFull()) return null;
    return during('isCreatingTab', async () => {
      try {
        const created = adopt(await layouts.create(newBody(tab)));
        store.getState().appendTab(created);
        return created.id;
      } catch (error) {
        tellFailure('创建标签页失败', error);
        return null;
      }
    });
  }

  const createBlankTab = () => createTab({ name: BLANK_TAB_NAME, widgets: [] });

  async function createTabFromPreset({
    name,
    widgets,
  }: Pick<PresetWorkspaceTemplate, 'name' | 'widgets'>): Promise<string | null> {
    const tabId = await createTab({
      name,
      widgets: widgets.map((item) => {
        const entry = { ...toWidgetPayload(item), id: createWidgetId() };
        return isWidgetGroup(entry)
          ? entry
          : { ...entry, config: resolveWidgetConfig(entry.type, entry.config) };
      }),
    });
    if (tabId) store.getState().requestRenameTab(tabId);
    return tabId;
  }

  async function duplicateTab(tabId: string): Promise<string | null> {
    if (isFull()) {
      tell(`最多只能打开 ${MAX_OPEN_TABS} 个标签页`);
      return null;
    }
    const index = openTabs().findIndex(({ id }) => id === tabId);
    const source = openTabs()[index];
    if (!source || status.getState().isCreatingTab) return null;
    return during('isCreatingTab', async () => {
      try {
        const { name, icon, version, activeHotkeysWidgetId } = source;
        const widgets = source.widgets.map(toWidgetPayload);
        const body = newBody({ name, icon, version, activeHotkeysWidgetId, widgets, sort: index + 1 });
        const copy = adopt(await layouts.create(body));
        store.getState().insertTabAfter(tabId, copy);
        store.getState().requestRenameTab(copy.id);
        await sendOrder().catch(() => tell('复制成功，但排序同步失败'));
        return copy.id;
      } catch (error) {
        tellFailure('复制布局失败', error);
        return null;
      }
    });
  }

  /** Leaves a tab that stands in a window of its own; a desk without any other gets a blank one. */
  async function showAttachedTab(near: number): Promise<void> {
    const { activeTabId, detachedTabIds, switchTab } = store.getState();
    const isAttached = ({ id }: WorkspaceTab) => !detachedTabIds.includes(id);
    if (!openTabs().some(isAttached)) await createBlankTab();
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

  return {
    createTab,
    createBlankTab,
    createTabFromPreset,
    duplicateTab,
    deleteTab,
    reorderTabs,
    /** Tells the service the order that the tabs have here. */
    sendOrder,
  };
}
