import { useQueryClient } from '@tanstack/react-query';
import { toast } from '@/components/toast/toast';
import { tarvikTemplateKeys, tarvikTemplateMutations } from '@/http/workspace/template-queries';
import type { TemplateRecord } from '@/http/workspace/workspace-contract';
import { readStoredWidgets } from '../../../ground/desk/tabs/stored-widgets';
import { withoutHeldProducts } from './held-products';
import { useLoadTemplates } from './use-load-templates';

function namesHeldProducts({ widgets }: TemplateRecord): boolean {
  const stored = readStoredWidgets(widgets);
  return withoutHeldProducts(stored) !== stored;
}

/** Copies the code by which others import a template, once nothing in it tells what its user holds. */
export function useShareTemplate(): (template: TemplateRecord) => Promise<void> {
  const queries = useQueryClient();
  const loadTemplates = useLoadTemplates();

  async function removeHeldProducts(templateId: string): Promise<void> {
    // Another window may have changed it since it was listed here.
    const template = (await loadTemplates()).find(({ id }) => id === templateId);
    if (!template) throw new Error('The template is gone');
    const { name, icon, version, activeHotkeysWidgetId } = template;
    const widgets = [...withoutHeldProducts(readStoredWidgets(template.widgets))];
    await tarvikTemplateMutations.update({
      templateId,
      template: { name, icon, version, activeHotkeysWidgetId, widgets },
    });
    void queries.invalidateQueries({ queryKey: tarvikTemplateKeys.all() });
  }

  return async (template) => {
    try {
      if (namesHeldProducts(template)) await removeHeldProducts(template.id);
    } catch {
      toast.error('分享失败，请稍后再试');
      return;
    }
    try {
      await navigator.clipboard.writeText(template.id);
      toast('模板 ID 已复制');
    } catch {
      toast.error('复制失败');
    }
  };
}
