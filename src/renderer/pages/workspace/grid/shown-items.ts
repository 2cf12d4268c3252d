import { getActiveTab } from '../../../ground/desk/tabs/workspace-state';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import type { WorkspaceItem } from '../../../ground/desk/tabs/workspace-tab';

/** The items of a tab as they are now, or null when it isn't the one that is shown: only that can be changed. */
export function readShownItems(tabId: string): readonly WorkspaceItem[] | null {
  const tab = getActiveTab(useWorkspaceStore.getState());
  return tab?.id === tabId ? tab.widgets : null;
}
