import type {
  WidgetConfig,
  WidgetGroup,
  WidgetMember,
  WorkspaceItem,
  WorkspaceWidget,
} from './workspace-tab';

export const isWidgetGroup = (item: WorkspaceItem): item is WidgetGroup =>
  'kind' in item && item.kind === 'group';

export const getWidgetMembers = (item: WorkspaceItem): readonly WidgetMember[] =>
  isWidgetGroup(item) ? item.members : [item];

export const getWorkspaceMembers = (widgets: readonly WorkspaceItem[]): readonly WidgetMember[] =>
  widgets.flatMap(getWidgetMembers);

export const findWidgetMember = (widgets: readonly WorkspaceItem[], id: string): WidgetMember | null =>
  getWorkspaceMembers(widgets).find((member) => member.id === id) ?? null;

/** The widget that the item's frame shows. */
export function getActiveMember(item: WorkspaceItem): WidgetMember {
  if (!isWidgetGroup(item)) return item;
  const active = item.members.find(({ id }) => id === item.activeWidgetId) ?? item.members[0];
  if (!active) throw new Error(`Widget group ${item.id} has no members`);
  return active;
}

export const toMember = ({ id, type, config }: WidgetMember): WidgetMember => ({ id, type, config });

/** The members of the group that results when `source` is dropped on `target`. */
export const toMergedMembers = (target: WorkspaceItem, source: WorkspaceWidget): readonly WidgetMember[] => [
  ...getWidgetMembers(target).map(toMember),
  toMember(source),
];

/** Returns the very same item when no member changes. */
export function mapWidgetMembers(
  item: WorkspaceItem,
  map: (member: WidgetMember) => WidgetMember,
): WorkspaceItem {
  if (!isWidgetGroup(item)) {
    const mapped = map(item);
    return mapped === item ? item : { ...toMember(mapped), layout: item.layout };
  }
  const members = item.members.map(map);
  return members.every((member, index) => member === item.members[index]) ? item : { ...item, members };
}

/** The very same list when no member changes. */
export function mapWorkspaceMembers(
  widgets: readonly WorkspaceItem[],
  map: (member: WidgetMember) => WidgetMember,
): readonly WorkspaceItem[] {
  const mapped = widgets.map((item) => mapWidgetMembers(item, map));
  return mapped.every((item, index) => item === widgets[index]) ? widgets : mapped;
}

export const mergeWidgetConfig = (
  defaults: WidgetConfig | undefined,
  config: WidgetConfig = {},
): WidgetConfig => ({ ...defaults, ...config });

/** Overlays values on the widget's config; the very same member when it holds them already. */
export function patchMemberConfig(member: WidgetMember, values: WidgetConfig): WidgetMember {
  const isSame = Object.entries(values).every(([key, value]) => member.config[key] === value);
  return isSame ? member : { ...member, config: { ...member.config, ...values } };
}
