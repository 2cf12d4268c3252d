import { useCallback, useEffect, useRef, useState } from 'react';
import type { TemplateRecord } from '@/http/workspace/workspace-contract';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import type { WorkspaceTab } from '../../../ground/desk/tabs/workspace-tab';
import { createEditorTab } from './template-editor-tab';

export interface TemplateEditing {
  readonly template: TemplateRecord;
  /** The tab as it was when the editor opened. */
  readonly tab: WorkspaceTab;
  readonly previousTabId: string | null;
}

/** Takes the editor's tab away again and shows the one before it. */
function leaveEditor({ tab, previousTabId }: TemplateEditing): void {
  const store = useWorkspaceStore.getState();
  const others = store.openTabs.filter(({ id }) => id !== tab.id);
  const next = others.find(({ id }) => id === previousTabId) ?? others[0];
  store.removeTab(tab.id);
  if (next) store.switchTab(next.id);
}

/** Which template is being edited; its widgets stand on a passing tab as long as the page is there. */
export function useTemplateEditor() {
  const [editing, setEditing] = useState<TemplateEditing | null>(null);
  const current = useRef<TemplateEditing | null>(null);

  const close = useCallback(() => {
    if (current.current) leaveEditor(current.current);
    current.current = null;
    setEditing(null);
  }, []);

  const open = useCallback((template: TemplateRecord) => {
    const { activeTabId: previousTabId, appendTab } = useWorkspaceStore.getState();
    const tab = createEditorTab(template);
    current.current = { template, tab, previousTabId };
    setEditing(current.current);
    appendTab(tab);
  }, []);

  // The page may go while the editor is open.
  useEffect(() => () => close(), [close]);
  return { editing, open, close };
}
