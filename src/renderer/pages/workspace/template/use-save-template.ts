import { useMutation, useQueryClient } from '@tanstack/react-query';
import { toast } from '@/components/toast/toast';
import { tarvikTemplateKeys, tarvikTemplateMutations } from '@/http/workspace/template-queries';
import { toWidgetPayload } from '../../../ground/desk/tabs/layout-payload';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import type { TemplateEditing } from './use-template-editor';

export const findEditorTab = ({ tab }: TemplateEditing) =>
  useWorkspaceStore.getState().openTabs.find(({ id }) => id === tab.id);

/** Replaces the widgets of the template by those of the editor; all else stays as it was loaded. */
export function useSaveTemplate(editing: TemplateEditing, onSaved: () => void) {
  const queries = useQueryClient();
  const { mutate, isPending } = useMutation({
    mutationFn: tarvikTemplateMutations.update,
    onSuccess: async () => {
      await queries.invalidateQueries({ queryKey: tarvikTemplateKeys.all() });
      toast.success('模板已更新');
      onSaved();
    },
    onError: (error) => toast.error('保存模板失败', { description: error.message }),
  });
  const save = () => {
    const tab = findEditorTab(editing);
    if (!tab || isPending) return;
    const { id: templateId, name, icon, version, activeHotkeysWidgetId } = editing.template;
    const widgets = tab.widgets.map(toWidgetPayload);
    mutate({ templateId, template: { name, icon, version, activeHotkeysWidgetId, widgets } });
  };
  return { save, isSaving: isPending };
}
