import { useMutation, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { failureMessage } from '@/components/query-state/failure-message';
import { toast } from '@/components/toast/toast';
import { tarvikTemplateKeys, tarvikTemplateMutations } from '@/http/workspace/template-queries';
import type { TemplateBody } from '@/http/workspace/workspace-contract';
import { useLifetime } from '@/ui/use-lifetime';
import { hasSameContent } from '../../../ground/desk/tabs/canonical-text';
import { toWidgetPayload } from '../../../ground/desk/tabs/layout-payload';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import type { WorkspaceItem } from '../../../ground/desk/tabs/workspace-tab';
import { settleWithNotice } from '../../../ground/window/settle-with-notice';
import { withoutHeldProducts } from './held-products';
import { isEdited } from './template-editor-tab';
import { useLoadTemplates } from './use-load-templates';
import type { TemplateEditing } from './use-template-editor';

/** Replaces the widgets of the template by those of the editor; all else stays as it was loaded. */
export function useSaveTemplate(editing: TemplateEditing | null, onClose: () => void) {
  const queries = useQueryClient();
  const loadTemplates = useLoadTemplates();
  const signal = useLifetime();
  const [saved, setSaved] = useState<readonly WorkspaceItem[] | null>(null);
  const { mutate, isPending } = useMutation({
    mutationFn: ({ templateId, template }: { templateId: string; template: TemplateBody }) =>
      settleWithNotice(
        '模板保存结果未知',
        () => tarvikTemplateMutations.update({ templateId, template }).then(() => true),
        {
          signal,
          look: async () => {
            const stored = (await loadTemplates()).find(({ id }) => id === templateId);
            return hasSameContent(stored?.widgets, template.widgets) || undefined;
          },
        },
      ),
    onSuccess: async () => {
      await queries.invalidateQueries({ queryKey: tarvikTemplateKeys.all() });
      toast.success('模板已更新');
    },
    onError: (error) => toast.error('保存模板失败', { description: failureMessage(error, '请稍后再试') }),
  });

  const readWidgets = () =>
    useWorkspaceStore.getState().openTabs.find(({ id }) => id === editing?.tab.id)?.widgets;
  const differsFrom = (known: readonly WorkspaceItem[] | undefined): boolean => {
    const widgets = readWidgets();
    return known !== undefined && widgets !== undefined && isEdited(known, widgets);
  };
  const save = () => {
    const widgets = readWidgets();
    if (!editing || !widgets || isPending) return;
    const { id: templateId, name, icon, version, activeHotkeysWidgetId } = editing.template;
    // Others may import it by now.
    const stored = withoutHeldProducts(widgets).map(toWidgetPayload);
    const template = { name, icon, version, activeHotkeysWidgetId, widgets: stored };
    mutate(
      { templateId, template },
      {
        onSuccess: () => {
          setSaved(widgets);
          // What was changed meanwhile is still to be saved.
          if (!differsFrom(widgets)) onClose();
        },
      },
    );
  };
  return { save, isSaving: isPending, hasChanges: () => differsFrom(saved ?? editing?.tab.widgets) };
}
