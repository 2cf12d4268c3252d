/*
 * Asks for a name and saves the present filters to the user's account under it. A submit passes
 * through handleSave, which turns away users who are not signed in, and then a mutation runs save.
 * Because a request can end with its result unknown, save also supplies a way to look for the new
 * filter in the list. Success tells the parent and closes the dialog; failure leaves it open with
 * the name still typed.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query';
import { LockIcon } from 'lucide-react';
import { type FormEvent, useId, useState } from 'react';
import { failureMessage } from '@/components/query-state/failure-message';
import { toast } from '@/components/toast/toast';
import { flowMutations } from '@/http/flow/flow-api';
import type { FlowFilterContent } from '@/http/flow/flow-contract';
import { flowQueries } from '@/http/flow/flow-queries';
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
import { Spinner } from '@/ui/Spinner';
import { useLifetime } from '@/ui/use-lifetime';
import { useAuthStore } from '../../../ground/session/auth-store';
import { settleWithNotice } from '../../../ground/window/settle-with-notice';
import { hasActiveFilters } from '../filters/flow-filters';
import { listFilterParts } from './filter-description';
import { useSectorName } from './use-sector-name';

interface Props {
  filters: FlowFilterContent;
  onClose: () => void;
  /** The service has it. */
  onSaved: () => void;
  /**
   * Only shown to the user; it limits nothing.
   */
  savedCount: number;
}

/** Keeps the present filters under a name. Give it a place only while it is open: the name goes with it. */
export function AdvancedFilterDialog({ filters, onClose, onSaved, savedCount }: Props) {
  const id = useId();
  // The field keeps the text as typed, so spaces can be entered between words. Checks and saving
  // use the trimmed name, for which blanks alone count as empty.
  const [typed, setName] = useState('');
  const name = typed.trim();
  // While loading is true it is not settled whether the user is signed in, so that state is always
  // tested before isAuthenticated.
  const { isAuthenticated, loading: isChecking } = useAuthStore();
  const sectorName = useSectorName();
  const client = useQueryClient();
  // The query depends on the user's id, so the list compared in save is that of the present
  // account.
  const savedFilters = flowQueries.savedFilters(useAuthStore(({ user }) => String(user?.id ?? '')));

  const signal = useLifetime();

  async function save(): Promise<void> {
    // Must be taken before the request. Names may repeat, so an older filter of the same name
    // would otherwise pass for the one just saved. If no list is cached, the set is empty.
    const known = new Set(client.getQueryData(savedFilters.queryKey)?.map((filter) => filter?.id));
    await settleWithNotice('保存结果未知', () => flowMutations.saveFilter({ name, filterData: filters }), {
      signal,
      // Tells whether the save arrived: a filter counts as the new one if it has this name and an
      // id that was not known before.
      look: async () => {
        // A staleTime of 0 forces a request; the cached list may date from before the save and
        // would not show it.
        const list = await client.fetchQuery({ ...savedFilters, staleTime: 0 });
        return list.find((filter) => filter?.name === name && !known.has(filter.id));
      },
    });
  }

  // A name alone is not enough: a filter without any active condition is not saved.
  const isReady = name !== '' && hasActiveFilters(filters);
  const { mutate, isPending } = useMutation({
    mutationFn: save,
    // The parent hears of the save before it closes the dialog.
    onSuccess: () => {
      onSaved();
      onClose();
      toast.success('保存成功', { description: `过滤器"${name}"已保存到云端`, duration: 1000 });
    },
    // Does not close the dialog, so the user can try again without typing the name anew.
    onError: (error) => {
      console.error('保存过滤器失败:', error);
      toast.error('保存失败', { description: failureMessage(error, '保存过滤器时发生错误'), duration: 3000 });
    },
  });

  // The key that ends a composition sends no form: no filter is kept under half a name.
  function handleSave(event: FormEvent): void {
    // Without this the browser would submit the form itself and reload the page.
    event.preventDefault();
    // Repeats what the disabled button expresses, so that no second save starts however the form
    // is submitted.
    if (isPending || isChecking) return;
    // The button stays enabled for users who are not signed in, even without a name, so that
    // pressing it brings them this notice.
    if (!isAuthenticated) {
      toast.warning('需要登录', { description: '请先登录后使用此功能', duration: 3000 });
      onClose();
    } else if (isReady) mutate();
  }

  const information = () => {
    if (isChecking) return '正在检查权限...';
    return isAuthenticated ? `当前已保存 ${savedCount} / 不限 个过滤器` : '登录后可保存过滤器到云端';
  };
  // The dialog is open for as long as it is mounted. Escape, a click outside and the cancel button
  // all arrive as onOpenChange(false), and the parent then has to remove it.
  return (
    <Dialog open onOpenChange={(open) => !open && onClose()}>
      <DialogContent className="max-w-sm">
        <DialogHeader>
          <DialogTitle>保存过滤器</DialogTitle>
          <DialogDescription>
            为当前的过滤条件设置保存一个名称，以便后续快速应用。
            {!isAuthenticated && (
              <span className="block text-warning">注意：需要登录后才能保存过滤器到云端</span>
            )}
          </DialogDescription>
        </DialogHeader>
        <form onSubmit={handleSave} className="grid gap-4">
          <div className="flex items-center gap-3">
            <label htmlFor={id} className="shrink-0">
              名称
            </label>
            <Input
              id={id}
              size="sm"
              autoFocus
              placeholder="输入过滤器名称"
              value={typed}
              onChange={(event) => setName(event.target.value)}
            />
          </div>
          <section className="flex flex-col gap-1 text-muted-foreground">
            <h3 className="text-foreground">当前过滤条件：</h3>
            <ul>
              {listFilterParts(filters, sectorName).map((part) => (
                <li key={part}>• {part}</li>
              ))}
            </ul>
          </section>
          <p className="text-2xs text-muted-foreground">{information()}</p>
          <DialogFooter>
            <DialogClose asChild>
              <Button variant="outline" size="sm" disabled={isPending}>
                取消
              </Button>
            </DialogClose>
            <Button
              type="submit"
              size="sm"
              disabled={isPending || isChecking || (isAuthenticated && !isReady)}
            >
              <SaveLabel isPending={isPending} isChecking={isChecking} isAuthenticated={isAuthenticated} />
            </Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  );
}

interface LabelProps {
  isPending: boolean;
  isChecking: boolean;
  isAuthenticated: boolean;
}

/**
 * Saving takes precedence over checking, and both over the signed-in state, so the label never
 * offers an action while the button is busy.
 */
function SaveLabel({ isPending, isChecking, isAuthenticated }: LabelProps) {
  if (isPending || isChecking) {
    return (
      <>
        <Spinner size="sm" aria-hidden="true" />
        {isPending ? '保存中...' : '检查权限...'}
      </>
    );
  }
  if (isAuthenticated) return '保存到云端';
  return (
    <>
      <LockIcon />
      需要登录
    </>
  );
}
