import { useMutation, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { toast } from '@/components/toast/toast';
import { ApiError } from '@/http/client/api-error';
import { tarvikTemplateKeys, tarvikTemplateMutations } from '@/http/workspace/template-queries';
import { Button } from '@/ui/Button';
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '@/ui/Dialog';
import { Spinner } from '@/ui/Spinner';
import { TEMPLATE_CODE_LENGTH, TemplateCodeInput } from './TemplateCodeInput';
import { tellUnanswered } from './tell-unanswered';

/** Takes over a template that somebody else has shared. */
export function ImportTemplateDialog({ onClose }: { onClose: () => void }) {
  const [code, setCode] = useState('');
  const queries = useQueryClient();
  const { mutate, isPending } = useMutation({
    mutationFn: tarvikTemplateMutations.importByCode,
    onSuccess: async () => {
      await queries.invalidateQueries({ queryKey: tarvikTemplateKeys.all() });
      toast.success('模板已导入');
      onClose();
    },
    onError: (error) => {
      if (tellUnanswered(error, queries)) return;
      if (error instanceof ApiError && error.status === 404) toast.error('模板不存在，请检查邀请码');
      else toast.error('导入分享模板失败', { description: error.message });
    },
  });
  const isComplete = code.length === TEMPLATE_CODE_LENGTH;
  return (
    <Dialog open onOpenChange={() => !isPending && onClose()}>
      <DialogContent showCloseButton={!isPending}>
        <DialogHeader>
          <DialogTitle>导入分享模板</DialogTitle>
          <DialogDescription>输入分享的 4 位模板邀请码，导入后会出现在「我的模板」中。</DialogDescription>
        </DialogHeader>
        <form
          className="grid gap-4"
          onSubmit={(event) => {
            event.preventDefault();
            if (isComplete && !isPending) mutate(code);
          }}
        >
          <TemplateCodeInput value={code} onChange={setCode} disabled={isPending} autoFocus />
          <Button type="submit" disabled={!isComplete || isPending}>
            {isPending && <Spinner />}
            {isPending ? '导入中…' : '导入分享模板'}
          </Button>
        </form>
      </DialogContent>
    </Dialog>
  );
}
