import { toast } from '@/components/toast/toast';
import { isFateUnknown } from '@/http/client/api-error';

type Place = Pick<NonNullable<Parameters<typeof toast.error>[1]>, 'position'>;

/** When its fate is unknown the change may have been stored; the list, which is being loaded anew, will show it. */
export function tellWatchlistFailure(error: unknown, title: string, place?: Place): void {
  if (isFateUnknown(error)) toast.warning('结果未知，正在重新加载自选', place);
  else toast.error(title, { description: '请稍后重试', ...place });
}
