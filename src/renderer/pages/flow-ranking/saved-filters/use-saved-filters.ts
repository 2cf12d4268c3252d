/*
 * Loads the filters of the signed-in user and lets one be deleted. The query is keyed by user id
 * and waits for the sign-in. A deletion whose outcome is unclear can be checked against a fresh
 * list; the shared list is refreshed and success announced only once it has settled.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query';
import { failureMessage } from '@/components/query-state/failure-message';
import { toast } from '@/components/toast/toast';
import { flowMutations } from '@/http/flow/flow-api';
import { flowInvalidation, flowQueries } from '@/http/flow/flow-queries';
import { useLifetime } from '@/ui/use-lifetime';
import { useAuthStore } from '../../../ground/session/auth-store';
import { settleWithNotice } from '../../../ground/window/settle-with-notice';
import { readSavedFilters } from './read-saved-filters';

/** The filters that the signed-in user keeps at the service. */
export function useSavedFilters() {
  const client = useQueryClient();
  const isAuthenticated = useAuthStore((state) => state.isAuthenticated);
  const userId = useAuthStore(({ user }) => String(user?.id ?? ''));
  const query = useQuery({
    ...flowQueries.savedFilters(userId),
    enabled: isAuthenticated,
    select: readSavedFilters,
  });
  const signal = useLifetime();
  const refresh = () => flowInvalidation.savedFilters(client, userId);

  async function remove(id: number): Promise<void> {
    if (!id) return;
    // Read before the deletion, as the refreshed list no longer has the name that the notice
    // shows.
    const name = query.data?.find((filter) => filter.id === id)?.name ?? '';
    try {
      await settleWithNotice('删除结果未知', () => flowMutations.deleteFilter(id).then(() => true), {
        signal,
        mayBeRepeated: true,
        look: async () => {
          const filters = await client.fetchQuery({ ...flowQueries.savedFilters(userId), staleTime: 0 });
          // True once the id is gone, undefined while it is still listed. The select step does not
          // run for fetchQuery, so entries may be null here.
          return !filters.some((filter) => filter?.id === id) || undefined;
        },
      });
    } catch (error) {
      toast.error('删除失败', {
        description: failureMessage(error, '删除过滤器时发生错误'),
        duration: 3000,
      });
      return;
    }
    void refresh();
    toast.success('删除成功', { description: `过滤器"${name}"已删除`, duration: 2000 });
  }
  return { query, isAuthenticated, refresh, remove };
}
