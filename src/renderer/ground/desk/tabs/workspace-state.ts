import type { TabInstrumentLink } from './link-types';
import { findWidgetMember } from './widget-members';
import type { WidgetConfig, WorkspaceItem, WorkspaceTab } from './workspace-tab';

type LinksByTab = Readonly<Record<string, TabInstrumentLink>>;

/** The desk of one window. Operations return the very same state, tabs and widgets where nothing changes. */
export interface WorkspaceState {
  readonly openTabs: readonly WorkspaceTab[];
  /** The tab that this window shows. */
  readonly activeTabId: string | null;
  readonly instrumentLinkByTabId: LinksByTab;
  /** True once `setTabs` has run. */
  readonly tabsHydrated: boolean;
  /** The tab whose name is to be opened for editing. */
  readonly pendingRenameTabId: string | null;
  readonly productSelectorSize: { readonly width: number; readonly listHeight: number };
  /** The parameters of each chart indicator, the same in all tabs. */
  readonly chartIndicatorParams: Readonly<Record<string, readonly number[]>>;
  /** Open tabs that are shown in windows of their own. */
  readonly detachedTabIds: readonly string[];
  /** The user is dragging or resizing a widget: nobody may change the grid under the pointer. */
  readonly arranging: boolean;
}

export const INITIAL_WORKSPACE: WorkspaceState = {
  openTabs: [],
  activeTabId: null,
  instrumentLinkByTabId: {},
  tabsHydrated: false,
  pendingRenameTabId: null,
  productSelectorSize: { width: 320, listHeight: 360 },
  chartIndicatorParams: {},
  detachedTabIds: [],
  arranging: false,
};

/** One for all, so that a selector that finds no config doesn't report a change with every reading. */
export const EMPTY_WIDGET_CONFIG: WidgetConfig = Object.freeze({});

export const getActiveTab = ({ openTabs, activeTabId }: WorkspaceState): WorkspaceTab | undefined =>
  openTabs.find(({ id }) => id === activeTabId);

export const selectActiveWidgetConfig = (state: WorkspaceState, widgetId: string): WidgetConfig =>
  findWidgetMember(getActiveTab(state)?.widgets ?? [], widgetId)?.config ?? EMPTY_WIDGET_CONFIG;

export const replaceActiveTab = (
  tabs: readonly WorkspaceTab[],
  tabId: string,
  widgets: readonly WorkspaceItem[],
): readonly WorkspaceTab[] => tabs.map((tab) => (tab.id === tabId ? { ...tab, widgets } : tab));

/** The state with other widgets on the active tab. */
export function withActiveWidgets(state: WorkspaceState, widgets: readonly WorkspaceItem[]): WorkspaceState {
  const tab = getActiveTab(state);
  if (!tab || tab.widgets === widgets) return state;
  return { ...state, openTabs: replaceActiveTab(state.openTabs, tab.id, widgets) };
}

/** What a tab follows; undefined takes the record away. */
export function withInstrumentLink(
  state: WorkspaceState,
  tabId: string,
  link: TabInstrumentLink | undefined,
): WorkspaceState {
  const { [tabId]: current, ...others } = state.instrumentLinkByTabId;
  if (current === link) return state;
  return { ...state, instrumentLinkByTabId: link ? { ...others, [tabId]: link } : others };
}

export function retainInstrumentLinksForTabs(links: LinksByTab, tabIds: ReadonlySet<string>): LinksByTab {
  const entries = Object.entries(links);
  const kept = entries.filter(([id]) => tabIds.has(id));
  return kept.length === entries.length ? links : Object.fromEntries(kept);
}

export function setChartIndicatorParams(
  state: WorkspaceState,
  indicatorId: string,
  values: readonly number[],
): WorkspaceState {
  const current = state.chartIndicatorParams[indicatorId];
  const isSame =
    current?.length === values.length && values.every((value, index) => value === current[index]);
  if (isSame) return state;
  return {
    ...state,
    chartIndicatorParams: { ...state.chartIndicatorParams, [indicatorId]: [...values] },
  };
}
