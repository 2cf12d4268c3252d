import { getWidgetMembers, isWidgetGroup, toMember, toMergedMembers } from './widget-members';
import type {
  WidgetGroup,
  WidgetLayout,
  WorkspaceItem,
  WorkspaceTab,
  WorkspaceWidget,
} from './workspace-tab';

type Items = WorkspaceTab['widgets'];

/** The group without one member: the last one left becomes a widget again, none leaves nothing. */
export function shrinkGroupAfterMemberRemoval(group: WidgetGroup, memberId: string): WorkspaceItem | null {
  const members = group.members.filter(({ id }) => id !== memberId);
  const [first] = members;
  if (!first) return null;
  // The group's least size was that of its largest member; those that stay may be smaller.
  const { x, y, w, h } = group.layout;
  const layout = { x, y, w, h };
  if (members.length === 1) return { ...toMember(first), layout };
  return {
    ...group,
    layout,
    members,
    activeWidgetId: group.activeWidgetId === memberId ? first.id : group.activeWidgetId,
  };
}

const newGroup = (target: WorkspaceWidget, source: WorkspaceWidget, layout: WidgetLayout): WidgetGroup => ({
  id: `wg_${crypto.randomUUID()}`,
  kind: 'group',
  layout,
  activeWidgetId: target.id,
  members: toMergedMembers(target, source),
});

/** One widget dropped on another item: they share its frame from then on. Null when they can't. */
export function mergeItems(
  items: Items,
  targetId: string,
  sourceId: string,
  layout: WidgetLayout,
): Items | null {
  const target = items.find(({ id }) => id === targetId);
  const source = items.find(({ id }) => id === sourceId);
  if (!target || !source || target === source || isWidgetGroup(source)) return null;
  if (isWidgetGroup(target) && target.members.some(({ id }) => id === sourceId)) return null;
  const merged = isWidgetGroup(target)
    ? { ...target, layout, members: toMergedMembers(target, source) }
    : newGroup(target, source, layout);
  return items.filter((item) => item !== source).map((item) => (item === target ? merged : item));
}

/** A new widget added straight into the frame of another. Null when it can't be. */
export function addIntoItem(
  items: Items,
  targetId: string,
  widget: WorkspaceWidget,
  layout: WidgetLayout,
): Items | null {
  const target = items.find(({ id }) => id === targetId);
  if (!target || isWidgetGroup(target)) return null;
  if (items.flatMap(getWidgetMembers).some(({ id }) => id === widget.id)) return null;
  return items.map((item) => (item === target ? newGroup(target, widget, layout) : item));
}

/** A member taken out of its group; it stands right after what remains. Null when it can't be. */
export function splitItem(
  items: Items,
  groupId: string,
  memberId: string,
  layout: WidgetLayout,
): Items | null {
  const group = items.find(({ id }) => id === groupId);
  if (!group || !isWidgetGroup(group)) return null;
  const member = group.members.find(({ id }) => id === memberId);
  const rest = shrinkGroupAfterMemberRemoval(group, memberId);
  if (!member || !rest) return null;
  return items.flatMap((item) => (item === group ? [rest, { ...toMember(member), layout }] : [item]));
}

/** Takes away a whole group, a widget or a member, and names the widgets that went; null when there is none. */
export function removeItem(items: Items, id: string): { items: Items; removedIds: readonly string[] } | null {
  const group = items.find((item) => item.id === id && isWidgetGroup(item));
  if (group) {
    const removedIds = getWidgetMembers(group).map((member) => member.id);
    return { items: items.filter((item) => item !== group), removedIds };
  }
  if (!items.flatMap(getWidgetMembers).some((member) => member.id === id)) return null;
  const rest = items.flatMap((item) => {
    if (!isWidgetGroup(item)) return item.id === id ? [] : [item];
    if (!item.members.some((member) => member.id === id)) return [item];
    return shrinkGroupAfterMemberRemoval(item, id) ?? [];
  });
  return { items: rest, removedIds: [id] };
}
