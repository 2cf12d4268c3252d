/*
 * Saves a tab as a named template, in an order that matters. The desk keeper first brings the
 * tab's changes to the service, then the service is asked to make the template from the layout it
 * has stored. For an answer that leaves the result open, settleWithNotice gets a way to look the
 * template up by its content. The dialog may be closed while this runs, so the messages hang on
 * the mutation and not on the dialog being visible.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query';
import { type FormEvent, useState } from 'react';
import { failureMessage } from '@/components/query-state/failure-message';
import { toast } from '@/components/toast/toast';
import { tarvikTemplateKeys, tarvikTemplateMutations } from '@/http/workspace/template-queries';
import { Button } from '@/ui/Button';
import {
  Dialog,
  DialogClose,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@/ui/Dialog';
import { Input } from '@/ui/Input';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import { useNavigation } from '../../../ground/navigation/navigation';
import { whileSignedIn } from '../../../ground/session/while-signed-in';
import { DETACHED_TAB_ID } from '../../../ground/window/detached-tab';
import { settleWithNotice } from '../../../ground/window/settle-with-notice';
import { getLayoutSignature, getServerLayoutSignature } from '../saving/layout-signature';
import { getDeskKeeper } from '../saving/window-desk';
import { useLoadTemplates } from '../template/use-load-templates';
import templatePage from '../workspace-template.page';
import type { TabSummary } from './tab-summaries';

interface Props {
  tab: TabSummary;
  /** Ends with the tabs: until then the user hears what has become of the template, also without the dialog. */
  signal: AbortSignal;
  onClose: () => void;
}

export function SaveTemplateDialog({ tab, signal, onClose }: Props) {
  // Starts as the tab's name and is a copy from then on: editing it here doesn't rename the tab.
  const [name, setName] = useState(tab.name);
  const { push } = useNavigation();
  const queries = useQueryClient();
  const loadTemplates = useLoadTemplates();

  /** The service copies what it has stored of the tab, so the last changes go there first. */
  async function saveAsTemplate(name: string): Promise<void> {
    const keeper = getDeskKeeper();
    // Falsy without a keeper as well as after a save that didn't succeed, so both end in the error
    // below before any template is requested.
    const isSaved = keeper && (await whileSignedIn(keeper.saveCompletely(tab.id)));
    // Read after the wait, because the tab may have changed or been closed during the save. A tab
    // that is gone gives undefined and ends in the same error.
    const layout = useWorkspaceStore.getState().openTabs.find(({ id }) => id === tab.id);
    if (!isSaved || !layout) throw new Error('布局还没有保存到服务器，请稍后再试');
    // Signed with the template's name in place of the tab's, since that is the name the stored
    // template will bear. Taken before the request, so edits made to the tab meanwhile don't alter
    // what is searched for.
    const content = getLayoutSignature({ ...layout, name });
    await settleWithNotice(
      '模板保存结果未知',
      () => tarvikTemplateMutations.saveLayout({ layoutId: tab.id, name }),
      {
        signal,
        // Loads the templates afresh and compares signatures. Each candidate gets `sort` 0, so its
        // place in the list has no say in the match; undefined means none was found.
        look: async () =>
          (await loadTemplates()).find(
            (template) => getServerLayoutSignature({ ...template, sort: 0 }) === content,
          ),
      },
    );
  }
  const { mutate, isPending } = useMutation({
    mutationFn: saveAsTemplate,
    // Handlers given to useMutation run even if the component has unmounted, unlike those given to
    // `mutate`. The toast and the refresh therefore still happen after the dialog is closed.
    onSuccess: () => {
      // A detached window shows its own tab alone: none could be made from a template there.
      const action = { label: '查看我的模板 →', onClick: () => push(templatePage.path) };
      toast.success('已保存到模板', DETACHED_TAB_ID === null ? { action } : {});
      void queries.invalidateQueries({ queryKey: tarvikTemplateKeys.all() });
    },
    onError: (error) => toast.error('保存模板失败', { description: failureMessage(error, '请稍后再试') }),
  });
  const submit = (event: FormEvent) => {
    event.preventDefault();
    // Outer spaces don't count: "  A " is saved as "A", and a name of spaces alone is not
    // submitted.
    const trimmed = name.trim();
    // Its answer finds another tab's dialog when this one has been closed meanwhile.
    if (trimmed && !isPending) mutate(trimmed, { onSuccess: onClose });
  };
  return (
    <Dialog open onOpenChange={(open) => !open && onClose()}>
      <DialogContent className="max-w-sm">
        <DialogHeader>
          <DialogTitle>保存为模板</DialogTitle>
          <DialogDescription>以后可以用它创建新的标签页，也可以分享给别人。</DialogDescription>
        </DialogHeader>
        <form onSubmit={submit} className="grid gap-4">
          <Input
            aria-label="模板名称"
            placeholder="模板名称"
            autoFocus
            maxLength={30}
            value={name}
            onFocus={(event) => event.target.select()}
            onChange={(event) => setName(event.target.value)}
          />
          <DialogFooter>
            <DialogClose asChild>
              <Button variant="outline" size="sm">
                取消
              </Button>
            </DialogClose>
            <Button type="submit" size="sm" disabled={!name.trim() || isPending}>
              {isPending ? '正在保存…' : '保存'}
            </Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  );
}
