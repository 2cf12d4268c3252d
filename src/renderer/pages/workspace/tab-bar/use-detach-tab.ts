import { useState } from 'react';
import type { DetachWorkspaceTabRequest } from '@/bridge';
import { toast } from '@/components/toast/toast';
import { getElectronAPI } from '../../../ground/window/desktop-bridge';
import { getDeskKeeper } from '../saving/window-desk';
import { detachTab } from '../windows/detached-windows';
import type { TabSummary } from './tab-summaries';

/** Moves tabs into windows of their own, one at a time. */
export function useDetachTab() {
  const [detachingTabId, setDetachingTabId] = useState<string | null>(null);

  async function detach({ id, name }: TabSummary, placement: DetachWorkspaceTabRequest['placement']) {
    const host = getElectronAPI();
    const keeper = getDeskKeeper();
    if (!host || !keeper || detachingTabId !== null) return;
    setDetachingTabId(id);
    try {
      const result = await detachTab(host, keeper, { tabId: id, tabName: name, placement });
      if (result === 'too-many') toast.error('最多打开三个工作区窗口');
      if (result === 'unsaved') {
        toast.error('打开新窗口失败', { description: '布局还没有保存到服务器，请稍后再试' });
      }
    } catch {
      toast.error('打开新窗口失败');
    }
    host.setWorkspaceTabDragPreview(null);
    setDetachingTabId(null);
  }
  return { detachingTabId, detach };
}
