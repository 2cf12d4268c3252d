import { isFiniteNumber } from '@/shared-core/format/numbers';
import type { WidgetGroup, WidgetMember, WorkspaceItem } from './workspace-tab';

type Entry = Record<string, unknown>;

const isEntry = (value: unknown): value is Entry =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

const isText = (value: unknown): value is string => typeof value === 'string';

/** One frame with at least two widgets, one of them shown, and no id twice. */
export function isValidTarvikWidgetGroup(value: unknown): value is WidgetGroup {
  if (!isEntry(value) || value.kind !== 'group') return false;
  const { id, activeWidgetId, members } = value;
  if (!isText(id) || !isText(activeWidgetId) || !Array.isArray(members) || members.length < 2) return false;
  const ids = new Set<unknown>([id]);
  for (const member of members) {
    if (!isEntry(member) || 'kind' in member || !isText(member.type)) return false;
    if (!isText(member.id) || ids.has(member.id)) return false;
    ids.add(member.id);
  }
  return members.some((member) => member.id === activeWidgetId);
}

/** The grid fails on an item without a place or of no size, each time the tab is shown. */
function hasPlace({ layout }: Entry): boolean {
  if (!isEntry(layout)) return false;
  const { x, y, w, h } = layout;
  return (
    [x, y, w, h].every(isFiniteNumber) && Math.min(Number(x), Number(y), Number(w) - 1, Number(h) - 1) >= 0
  );
}

const withConfig = (member: WidgetMember): WidgetMember =>
  isEntry(member.config) ? member : { ...member, config: {} };

/** The entries that can be shown; they may come from a template of anybody's making. Some services write null for none. */
export function readStoredWidgets(entries: readonly unknown[] | null | undefined): readonly WorkspaceItem[] {
  return (entries ?? []).flatMap((entry): readonly WorkspaceItem[] => {
    if (!isEntry(entry) || !hasPlace(entry)) return [];
    if (entry.kind === 'group') {
      return isValidTarvikWidgetGroup(entry) ? [{ ...entry, members: entry.members.map(withConfig) }] : [];
    }
    if (!isText(entry.id) || !isText(entry.type)) return [];
    return [withConfig(entry as unknown as WidgetMember) as WorkspaceItem];
  });
}
