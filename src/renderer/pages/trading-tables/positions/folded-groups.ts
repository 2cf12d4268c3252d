import type { WidgetConfig } from '../../../ground/desk/tabs/workspace-tab';

const readIds = (stored: unknown): readonly string[] | undefined =>
  Array.isArray(stored) ? stored.filter((id) => typeof id === 'string') : undefined;

/**
 * Which products of a grouped table show their positions. The user's choice is kept with the products that it was made
 * among: one that is bought later is open.
 */
export function readFolding(
  { expandedUnderlyingIds, knownUnderlyingIds }: WidgetConfig,
  rows: readonly { readonly kind: string; readonly underlyingId?: string }[],
) {
  const groupIds = rows.flatMap(({ kind, underlyingId }) => (kind === 'group' && underlyingId) || []);
  const chosen = readIds(expandedUnderlyingIds);
  const known = readIds(knownUnderlyingIds);
  const isNew = (id: string) => known !== undefined && !known.includes(id);
  const openIds = groupIds.filter((id) => !chosen || chosen.includes(id) || isNew(id));
  const choose = (ids: readonly string[]) => ({ expandedUnderlyingIds: ids, knownUnderlyingIds: groupIds });
  return {
    openIds,
    /** The config after a press on a product. */
    toggle: (pressedId: string) =>
      choose(
        openIds.includes(pressedId) ? openIds.filter((id) => id !== pressedId) : [...openIds, pressedId],
      ),
    /** The config with exactly these open. */
    openOnly: (isOpen: (underlyingId: string) => boolean) => choose(groupIds.filter(isOpen)),
  };
}
