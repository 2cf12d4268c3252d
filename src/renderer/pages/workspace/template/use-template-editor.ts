import { useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import type { TemplateRecord } from '@/http/workspace/workspace-contract';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import type { WorkspaceTab } from '../../../ground/desk/tabs/workspace-tab';
import { createEditorTab } from './template-editor-tab';
import { useLoadTemplates } from './use-load-templates';
import { findExcess } from './widget-limit';

export interface TemplateEditing {
  readonly template: TemplateRecord;
  /** The tab as it was when the editor opened. */
  readonly tab: WorkspaceTab;
  readonly previousTabId: string | null;
}

function enterEditor(template: TemplateRecord): TemplateEditing {
  const { activeTabId: previousTabId, appendTab } = useWorkspaceStore.getState();
  const tab = createEditorTab(template);
  appendTab(tab);
  return { template, tab, previousTabId };
}

/** Takes the editor's tab away again and shows the one before it. */
function leaveEditor({ tab, previousTabId }: TemplateEditing): void {
  const store = useWorkspaceStore.getState();
  const others = store.openTabs.filter(({ id }) => id !== tab.id);
  const next = others.find(({ id }) => id === previousTabId) ?? others[0];
  store.removeTab(tab.id);
  if (next) store.switchTab(next.id);
}

/** Puts the template's widgets, as the service has them now, on a passing tab for as long as the editor is there. */
export function useTemplateEditor(templateId: string) {
  const loadTemplates = useLoadTemplates();
  const { data, error, refetch } = useQuery({
    queryKey: ['edited-template', templateId],
    queryFn: async () => {
      const template = (await loadTemplates()).find(({ id }) => id === templateId);
      const refusal = template ? findExcess(template) : '模板已在别处删除';
      if (!template || refusal) throw new Error(refusal);
      return template;
    },
    // Each opening loads it once: what is being edited must not change.
    gcTime: 0,
    staleTime: Number.POSITIVE_INFINITY,
    retry: false,
  });
  const [editing, setEditing] = useState<TemplateEditing | null>(null);
  useEffect(() => {
    if (!data) return;
    const entered = enterEditor(data);
    setEditing(entered);
    return () => leaveEditor(entered);
  }, [data]);
  return { editing, error, retry: refetch };
}
