import type { LayoutBody } from '@/http/workspace/workspace-contract';
import { createWidgetId, resolveWidgetConfig } from '../../../ground/desk/catalogue/new-widget';
import {
  DEFAULT_TARVIK_LAYOUT_ICON,
  DEFAULT_TARVIK_LAYOUT_VERSION,
  toWidgetPayload,
  toWorkspaceTab,
} from '../../../ground/desk/tabs/layout-payload';
import { uniqueTabName } from '../../../ground/desk/tabs/tab-names';
import { isWidgetGroup } from '../../../ground/desk/tabs/widget-members';
import { canOpenMoreTabs, MAX_OPEN_TABS } from '../../../ground/desk/tabs/workspace-tab';
import type { PresetWorkspaceTemplate } from '../presets/preset-templates';
import { getServerLayoutSignature } from './layout-signature';
import type { TabActionsDeps, TabRequests } from './tab-requests';

type NewTab = Pick<LayoutBody, 'name' | 'widgets'> & Partial<LayoutBody>;

const BLANK_TAB_NAME = '未命名';

/** Makes tabs, on the service first. */
export function createNewTabs(deps: TabActionsDeps, requests: TabRequests) {
  const { store, status, layouts, autoSave, readPresses, tell, onTabCopied } = deps;
  const { openTabs, during, tellFailure, sendOrder } = requests;
  const isFull = () => !canOpenMoreTabs(openTabs().length);

  /**
   * Makes a tab on the service and tells whether it is to be shown: whoever has gone on to something else meanwhile
   * stays there, unless the window has nothing else to show.
   */
  async function make(body: LayoutBody) {
    const pressesBefore = readPresses();
    const record = await layouts.create(body);
    autoSave.recordSaved(record.id, getServerLayoutSignature(record));
    const { detachedTabIds } = store.getState();
    const isOnlyOne = openTabs().every(({ id }) => detachedTabIds.includes(id));
    return { tab: toWorkspaceTab(record), isShown: isOnlyOne || readPresses() === pressesBefore };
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

  /**
   * The id of the new tab when it is shown. Null when there is no room, while another tab is being made, and before the
   * tabs are known.
   */
  async function createTab(tab: NewTab): Promise<string | null> {
    const { loaded, isCreatingTab } = status.getState();
    if (!loaded || isCreatingTab || isFull()) return null;
    return during('isCreatingTab', async () => {
      try {
        const created = await make(newBody(tab));
        store.getState().appendTab(created.tab, created.isShown);
        return created.isShown ? created.tab.id : null;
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
        const { tab: copy, isShown } = await make(body);
        store.getState().insertTabAfter(tabId, copy, isShown);
        onTabCopied(tabId, copy.id);
        if (isShown) store.getState().requestRenameTab(copy.id);
        await sendOrder().catch(() => tell('复制成功，但排序同步失败'));
        return copy.id;
      } catch (error) {
        tellFailure('复制布局失败', error);
        return null;
      }
    });
  }

  return { createTab, createBlankTab, createTabFromPreset, duplicateTab };
}
