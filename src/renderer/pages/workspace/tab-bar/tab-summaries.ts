import type { WorkspaceState } from '../../../ground/desk/tabs/workspace-state';
import { TEMPLATE_EDITOR_TAB_PREFIX } from '../../../ground/desk/tabs/workspace-tab';

export interface TabSummary {
  readonly id: string;
  readonly name: string;
}

/**
 * The tabs that a window shows in its strip: those that no other window has, and in a detached window its own.
 * The list remains the same while only widgets change.
 */
export function createWorkspaceTabSummarySelector(detachedTabId: string | null) {
  let last: readonly TabSummary[] = [];
  return ({
    openTabs,
    detachedTabIds,
  }: Pick<WorkspaceState, 'openTabs' | 'detachedTabIds'>): readonly TabSummary[] => {
    const shown = openTabs.filter(({ id }) =>
      detachedTabId === null
        ? !detachedTabIds.includes(id) && !id.startsWith(TEMPLATE_EDITOR_TAB_PREFIX)
        : id === detachedTabId,
    );
    const isSame =
      shown.length === last.length &&
      shown.every(({ id, name }, index) => id === last[index]?.id && name === last[index]?.name);
    if (!isSame) last = shown.map(({ id, name }) => ({ id, name }));
    return last;
  };
}
