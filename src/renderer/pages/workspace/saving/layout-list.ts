import { ApiError } from '@/http/client/api-error';
import type { LayoutRecord } from '@/http/workspace/workspace-contract';
import { toServerLayout, toWorkspaceTab } from '../../../ground/desk/tabs/layout-payload';
import {
  findWidgetMember,
  getActiveMember,
  getWorkspaceMembers,
} from '../../../ground/desk/tabs/widget-members';
import {
  TEMPLATE_EDITOR_TAB_PREFIX,
  type WidgetMember,
  type WorkspaceItem,
  type WorkspaceTab,
} from '../../../ground/desk/tabs/workspace-tab';
import type { AutoSave, AutoSaveDeps } from './auto-save';
import type { KeptDesk } from './kept-desk';
import { getServerLayoutSignature } from './layout-signature';
import { retryPause, SLOW_LIST_MS } from './timing';
import type { TrackedLayouts } from './tracked-layouts';

export interface LayoutListDeps extends Pick<AutoSaveDeps, 'store' | 'status' | 'copies' | 'timer'> {
  readonly layouts: TrackedLayouts;
  readonly autoSave: AutoSave;
  readonly keptDesk: KeptDesk;
  /** The tabs that the service may have deleted for this window without an answer. */
  readonly deletedHere: Set<string>;
  /** Tells the user what another terminal has done to one of his tabs, in the place of what it had done before. */
  readonly tellOfTab: (tabId: string, title: string, hadOrders: boolean) => void;
  /** Ends the unsent orders that have no place on the tab any more, all when it is gone. Yields whether there were any. */
  readonly endLostOrders: (tabId: string, latest: WorkspaceTab | undefined) => boolean;
  readonly onClosedElsewhere: (tab: WorkspaceTab) => void;
}

/** Keeps the tabs of this window in line with the stored layouts. */
export function createLayoutList(deps: LayoutListDeps) {
  const { store, status, copies, timer, layouts, autoSave, keptDesk, deletedHere } = deps;
  let running: Promise<void> | null = null;
  let stopped = false;
  let endPause = () => {};
  /** The first list is shown as it comes, though there may be news since it was asked for. */
  let isFirstOutdated = false;
  /** Tabs that come back from a window which did not hand them over. */
  const returning = new Set<string>();

  const isTaken = () => {
    const { arranging, openTabs } = store.getState();
    return arranging || openTabs.some(({ id }) => id.startsWith(TEMPLATE_EDITOR_TAB_PREFIX));
  };
  /** Waits until no widget is dragged and no template is edited: both would be lost with the old tabs. */
  const untilFree = () =>
    new Promise<void>((resolve) => {
      if (!isTaken()) return resolve();
      const unwatch = store.subscribe(() => {
        if (isTaken()) return;
        unwatch();
        resolve();
      });
    });
  const pause = (ms: number) =>
    new Promise<void>((resolve) => {
      const cancel = timer(ms, resolve);
      endPause = () => {
        cancel();
        resolve();
      };
    });

  async function bringUpToDate(): Promise<void> {
    for (let failures = 0; !stopped; ) {
      await untilFree();
      const endWait = timer(SLOW_LIST_MS, openKeptDesk);
      try {
        // What can't be saved now is compared with the list first.
        await autoSave.savePendingLayouts();
        const records = await layouts.list();
        if (stopped) return;
        if (!records || isTaken()) continue;
        apply(records);
        if (!isFirstOutdated) return;
        isFirstOutdated = false;
        // Until the next one no change is saved: it could go over one that was made elsewhere.
        autoSave.noteSilence();
      } catch (error) {
        failures += 1;
        if (!isRefusal(error)) openKeptDesk();
        status.setState(({ loaded }) => ({ loadFailing: !loaded }));
        await pause(retryPause(failures));
      } finally {
        endWait();
      }
    }
  }

  /** The user's orders and positions must be in view also while the service is away. Nothing is saved until then. */
  function openKeptDesk(): void {
    const { openTabs, adoptTabs } = store.getState();
    if (stopped || status.getState().loaded || openTabs.length > 0) return;
    const tabs = keptDesk.read().map(({ bases, layout }) => {
      const copy = autoSave.isOwn(layout.id) ? copies.read(layout.id) : null;
      autoSave.recordSaved(layout.id, ...(copy?.bases ?? bases));
      return toWorkspaceTab({ ...(copy?.layout ?? layout), sort: layout.sort });
    });
    if (tabs.length > 0) adoptTabs(tabs, new Set());
  }

  function keepDesk(): void {
    if (!status.getState().loaded) return;
    const saved = store.getState().openTabs.filter(({ id }) => autoSave.getBases(id).length > 0);
    keptDesk.write(saved.map((tab) => ({ bases: autoSave.getBases(tab.id), layout: toServerLayout(tab) })));
  }

  function apply(records: readonly LayoutRecord[]): void {
    const { openTabs, activeTabId, adoptTabs } = store.getState();
    const isFirst = !status.getState().loaded;
    const shown = new Map(openTabs.map((tab) => [tab.id, tab]));
    const replaced = new Set<string>();
    const tabs = records.map((record) => {
      const tab = returning.has(record.id) ? undefined : shown.get(record.id);
      const signature = getServerLayoutSignature(record);
      const isAsSaved = autoSave.getBases(record.id).includes(signature);
      const hadChanges = !isAsSaved && tab !== undefined && autoSave.hasUnsavedChanges(record.id);
      autoSave.recordSaved(record.id, signature);
      if (!tab) return recover(record, signature);
      if (isAsSaved) return withPlace(tab, record);
      replaced.add(record.id);
      const latest = toWorkspaceTab(record, tab);
      if (hadChanges) copies.remove(record.id);
      const hasLost = hadChanges || (autoSave.wasJustSaved(record.id) && lacksWidgets(latest, tab));
      const hadOrders = deps.endLostOrders(record.id, latest);
      if (hasLost || hadOrders || (record.id === activeTabId && turnsFlashOrder(latest, tab))) {
        deps.tellOfTab(record.id, `“${record.name}”已在别处更改，已换成最新的版本`, hadOrders);
      }
      return latest;
    });
    returning.clear();

    const listed = new Set(records.map(({ id }) => id));
    for (const tab of openTabs) {
      const isClosedElsewhere = !listed.has(tab.id) && !deletedHere.has(tab.id) && autoSave.isOwn(tab.id);
      if (isClosedElsewhere) deps.onClosedElsewhere(tab);
    }
    deletedHere.clear();
    for (const id of autoSave.savedTabIds()) if (!listed.has(id)) autoSave.forgetTab(id);
    const isSame = tabs.length === openTabs.length && tabs.every((tab, index) => tab === openTabs[index]);
    if (isFirst || !isSame) adoptTabs(tabs, replaced);
    status.setState({ loaded: true, loadFailing: false });
    autoSave.scheduleUnsaved();
    keepDesk();
  }

  /** What an earlier window could not save any more, unless another terminal has changed the tab since. */
  function recover(record: LayoutRecord, signature: string): WorkspaceTab {
    const isOwn = autoSave.isOwn(record.id) || returning.has(record.id);
    const copy = isOwn ? copies.read(record.id) : null;
    if (copy?.bases.includes(signature)) return toWorkspaceTab({ ...copy.layout, sort: record.sort });
    if (copy) copies.remove(record.id);
    return toWorkspaceTab(record);
  }

  /** Resolves once the tabs are those of a list that was fetched after this call. */
  function refetchAndApplyLayouts(): Promise<void> {
    if (running && !status.getState().loaded) isFirstOutdated = true;
    else layouts.outdateLists();
    endPause();
    running ??= bringUpToDate().finally(() => {
      running = null;
    });
    return running;
  }

  return {
    refetchAndApplyLayouts,
    keepDesk,
    /** Takes the tab as the service has it, whatever this window remembers of it. */
    reloadTab(tabId: string): Promise<void> {
      returning.add(tabId);
      return refetchAndApplyLayouts();
    },
    stop(): void {
      stopped = true;
      endPause();
    },
  };
}

function lacksWidgets(latest: WorkspaceTab, shown: WorkspaceTab): boolean {
  const ids = new Set(getWorkspaceMembers(latest.widgets).map(({ id }) => id));
  return getWorkspaceMembers(shown.widgets).some(({ id }) => !ids.has(id));
}

/** What an order of the next click would be for. */
const ORDER_TERMS = ['selectedInstrumentId', 'volume', 'offset'];

const isFlashOrder = ({ type }: WidgetMember) => type === 'ladderOrder';

function turnsFlashOrder(latest: WorkspaceTab, shown: WorkspaceTab): boolean {
  const hasOtherTerms = ({ id, config }: WidgetMember) => {
    const turned = findWidgetMember(latest.widgets, id)?.config;
    return turned && ORDER_TERMS.some((term) => config[term] !== undefined && config[term] !== turned[term]);
  };
  /** Of two that share a frame the other one has come up. */
  const isReplaced = (item: WorkspaceItem) => {
    const next = latest.widgets.find(({ id }) => id === item.id);
    const [before, now] = [getActiveMember(item), next && getActiveMember(next)];
    return now && before.id !== now.id && isFlashOrder(before) && isFlashOrder(now);
  };
  return (
    getWorkspaceMembers(shown.widgets).filter(isFlashOrder).some(hasOtherTerms) ||
    shown.widgets.some(isReplaced)
  );
}

const isRefusal = (error: unknown) =>
  error instanceof ApiError && error.status !== undefined && error.status < 500;

function withPlace(tab: WorkspaceTab, { sort, templateId }: LayoutRecord): WorkspaceTab {
  if (tab.sort === sort && tab.templateId === templateId) return tab;
  return { ...tab, sort, ...(templateId === undefined ? {} : { templateId }) };
}
