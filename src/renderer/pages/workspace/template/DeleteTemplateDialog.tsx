import { useMutation, useQueryClient } from '@tanstack/react-query';
import { failureMessage } from '@/components/query-state/failure-message';
import { toast } from '@/components/toast/toast';
import { tarvikTemplateKeys, tarvikTemplateMutations } from '@/http/workspace/template-queries';
import type { TemplateRecord } from '@/http/workspace/workspace-contract';
import {
  AlertDialog,
  AlertDialogAction,
  AlertDialogCancel,
  AlertDialogContent,
  AlertDialogFooter,
  AlertDialogTitle,
} from '@/ui/AlertDialog';
import { useLifetime } from '@/ui/use-lifetime';
import { settleWithNotice } from '../../../ground/window/settle-with-notice';
import { useLoadTemplates } from './use-load-templates';

interface Props {
  template: TemplateRecord | null;
  onClose: () => void;
}

/** Asks before a template is gone for good. */
export function DeleteTemplateDialog({ template, onClose }: Props) {
  const queries = useQueryClient();
  const loadTemplates = useLoadTemplates();
  const signal = useLifetime();
  const { mutate } = useMutation({
    mutationFn: (templateId: string) =>
      settleWithNotice(
        '模板删除结果未知',
        () => tarvikTemplateMutations.delete(templateId).then(() => true),
        {
          signal,
          mayBeRepeated: true,
          look: async () => (await loadTemplates()).every(({ id }) => id !== templateId) || undefined,
        },
      ),
    onSuccess: async () => {
      await queries.invalidateQueries({ queryKey: tarvikTemplateKeys.all() });
      toast.success('模板已删除');
    },
    onError: (error) => toast.error('删除模板失败', { description: failureMessage(error, '请稍后再试') }),
  });
  return (
    <AlertDialog open={template !== null} onOpenChange={onClose}>
      <AlertDialogContent className="max-w-xs" aria-describedby={undefined}>
        <AlertDialogTitle>{template && `删除「${template.name}」模板？`}</AlertDialogTitle>
        <AlertDialogFooter>
          <AlertDialogCancel>取消</AlertDialogCancel>
          <AlertDialogAction variant="destructive" onClick={() => template && mutate(template.id)}>
            删除
          </AlertDialogAction>
        </AlertDialogFooter>
      </AlertDialogContent>
    </AlertDialog>
  );
}
