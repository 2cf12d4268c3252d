import { toast } from '@/components/toast/toast';
import { isUnanswered } from '@/http/client/api-error';

type Place = Pick<NonNullable<Parameters<typeof toast.error>[1]>, 'position'>;

/** Without an answer the change may have been stored; the list, which is being loaded anew, will show it. */
export function tellWatchlistFailure(error: unknown, title: string, place?: Place): void {
  if (isUnanswered(error)) toast.warning('没有收到服务的回复，正在重新加载自选', place);
  else toast.error(title, { description: '请稍后重试', ...place });
}
