import type { LayoutBody, LayoutRecord } from '@/http/workspace/workspace-contract';
import { hasSameContent } from './canonical-text';
import { readStoredWidgets } from './stored-widgets';
import { withDefaultWidgetInstrumentLinkEnabled } from './widget-link';
import { isWidgetGroup, mapWorkspaceMembers } from './widget-members';
import type { WorkspaceItem, WorkspaceTab } from './workspace-tab';

export const DEFAULT_TARVIK_LAYOUT_ICON = 'LAYOUT';
export const DEFAULT_TARVIK_LAYOUT_VERSION = '1.0.0';

/** Charts were once stored under another key. */
export const normalizeWidgetType = (type: string): string => (type === 'klineChart' ? 'chart' : type);

/** An item of a tab as it is stored. */
export function toWidgetPayload(item: WorkspaceItem): WorkspaceItem {
  const { id } = item;
  const layout = { ...item.layout };
  if (!isWidgetGroup(item)) return { id, type: item.type, layout, config: item.config };
  const members = item.members.map((member) => ({ ...member }));
  return { id, kind: 'group', layout, activeWidgetId: item.activeWidgetId, members };
}

/** The body with which a tab is saved. */
export const toLayoutPayload = (tab: WorkspaceTab): LayoutBody => ({
  name: tab.name,
  icon: tab.icon,
  version: tab.version,
  sort: tab.sort,
  widgets: tab.widgets.map(toWidgetPayload),
  activeHotkeysWidgetId: tab.activeHotkeysWidgetId,
});

/** A record for a tab of which the list fetched from the service holds none. */
export const toServerLayout = (tab: WorkspaceTab): LayoutRecord => ({
  id: tab.id,
  version: tab.version,
  name: tab.name,
  icon: tab.icon,
  sort: tab.sort,
  activeHotkeysWidgetId: tab.activeHotkeysWidgetId,
  ...(tab.templateId === undefined ? {} : { templateId: tab.templateId }),
  widgets: [...tab.widgets],
});

/**
 * The tab that a stored layout describes. Given the tab as it is shown now, items with the same content remain
 * the very same objects, so that only changed ones are drawn again.
 */
export function toWorkspaceTab(record: LayoutRecord, current?: WorkspaceTab): WorkspaceTab {
  const shown = new Map(current?.widgets.map((item) => [item.id, item]));
  const widgets = withLinkSwitches(readStoredWidgets(record.widgets)).map((item) => {
    const known = shown.get(item.id);
    return known && hasSameContent(known, item) ? known : item;
  });
  return { ...record, widgets };
}

/** Of each type the first widget is linked, unless its switch has been set. */
function withLinkSwitches(widgets: readonly WorkspaceItem[]): readonly WorkspaceItem[] {
  const seen = new Set<string>();
  return mapWorkspaceMembers(widgets, (member) => {
    const type = normalizeWidgetType(member.type);
    const isFirst = !seen.has(type);
    seen.add(type);
    return withDefaultWidgetInstrumentLinkEnabled(
      type === member.type ? member : { ...member, type },
      isFirst,
    );
  });
}
