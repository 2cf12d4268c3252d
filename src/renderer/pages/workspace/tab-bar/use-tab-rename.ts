import { type KeyboardEvent, useEffect, useState } from 'react';
import { isComposing } from '@/ui/composition';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import type { TabSummary } from './tab-summaries';

export type TabRename = ReturnType<typeof useTabRename>;

/** Renames one tab at a time: Enter and leaving the field keep the new name, Escape the old one. */
export function useTabRename(tabs: readonly TabSummary[]) {
  const [editingTabId, setEditingTabId] = useState<string | null>(null);
  const [editingName, setEditingName] = useState('');
  const wanted = useWorkspaceStore((state) => state.pendingRenameTabId);

  const startEditing = ({ id, name }: TabSummary) => {
    setEditingTabId(id);
    setEditingName(name);
  };
  useEffect(() => {
    const tab = tabs.find(({ id }) => id === wanted);
    if (!tab) return;
    setEditingTabId(tab.id);
    setEditingName(tab.name);
    useWorkspaceStore.getState().clearPendingRenameTab();
  }, [tabs, wanted]);

  const stop = () => setEditingTabId(null);
  const commit = () => {
    if (editingTabId !== null) useWorkspaceStore.getState().renameTab(editingTabId, editingName);
    stop();
  };
  const onKeyDown = (event: KeyboardEvent) => {
    event.stopPropagation();
    if (isComposing(event)) return;
    if (event.key === 'Enter') commit();
    else if (event.key === 'Escape') stop();
    else return;
    // The field goes, and would leave the keyboard nowhere.
    const tab = event.currentTarget.closest<HTMLElement>('[role="tab"]');
    requestAnimationFrame(() => tab?.focus());
  };
  return { editingTabId, editingName, setEditingName, startEditing, commit, onKeyDown };
}
