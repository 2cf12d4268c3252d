import { useMutation, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { failureMessage } from '@/components/query-state/failure-message';
import { toast } from '@/components/toast/toast';
import { ApiError } from '@/http/client/api-error';
import {
  tarvikTemplateKeys,
  tarvikTemplateMutations,
  tarvikTemplateQueries,
} from '@/http/workspace/template-queries';
import type { TemplateRecord } from '@/http/workspace/workspace-contract';
import { Button } from '@/ui/Button';
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '@/ui/Dialog';
import { Spinner } from '@/ui/Spinner';
import { useAuthStore } from '../../../ground/session/auth-store';
import { whileSignedIn } from '../../../ground/session/while-signed-in';
import { settleWithNotice } from '../../../ground/window/settle-with-notice';
import { TEMPLATE_CODE_LENGTH, TemplateCodeInput } from './TemplateCodeInput';
import { useLoadTemplates } from './use-load-templates';

interface Props {
  /** Ends with the page: until then its user hears what has become of the import, also without the dialog. */
  signal: AbortSignal;
  onClose: () => void;
}

/** Takes over a template that somebody else has shared. */
export function ImportTemplateDialog({ signal, onClose }: Props) {
  const [code, setCode] = useState('');
  const [isSending, setSending] = useState(false);
  const queries = useQueryClient();
  const userId = useAuthStore(({ user }) => String(user?.id ?? ''));
  const loadTemplates = useLoadTemplates();

  async function importTemplate(code: string): Promise<void> {
    const known = await whileSignedIn(queries.ensureQueryData(tarvikTemplateQueries.templates(userId)));
    const isNew = ({ id }: TemplateRecord) => id === code || known.every((template) => template.id !== id);
    const send = () => tarvikTemplateMutations.importByCode(code).finally(() => setSending(false));
    setSending(true);
    await settleWithNotice('模板导入结果未知', send, {
      signal,
      look: async () => (await loadTemplates()).find(isNew),
    });
  }
  const { mutate, isPending } = useMutation({
    mutationFn: importTemplate,
    onSuccess: async () => {
      await queries.invalidateQueries({ queryKey: tarvikTemplateKeys.all() });
      toast.success('模板已导入');
    },
    onError: (error) => {
      if (error instanceof ApiError && error.status === 404) toast.error('模板不存在，请检查邀请码');
      else toast.error('导入分享模板失败', { description: failureMessage(error, '请稍后再试') });
    },
  });
  const isComplete = code.length === TEMPLATE_CODE_LENGTH;
  return (
    <Dialog open onOpenChange={() => !isSending && onClose()}>
      <DialogContent showCloseButton={!isSending}>
        <DialogHeader>
          <DialogTitle>导入分享模板</DialogTitle>
          <DialogDescription>输入分享的 4 位模板邀请码，导入后会出现在「我的模板」中。</DialogDescription>
        </DialogHeader>
        <form
          className="grid gap-4"
          onSubmit={(event) => {
            event.preventDefault();
            if (isComplete && !isPending) mutate(code, { onSuccess: onClose });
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
