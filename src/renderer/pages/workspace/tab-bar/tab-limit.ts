import { toast } from '@/components/toast/toast';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import { canOpenMoreTabs, MAX_OPEN_TABS } from '../../../ground/desk/tabs/workspace-tab';

/** Whether there is room for another tab; tells the user when there is none. */
export function hasRoomForTab(): boolean {
  if (canOpenMoreTabs(useWorkspaceStore.getState().openTabs.length)) return true;
  toast.error(`最多只能打开 ${MAX_OPEN_TABS} 个标签页，请先关闭一个标签页再创建新的。`);
  return false;
}
