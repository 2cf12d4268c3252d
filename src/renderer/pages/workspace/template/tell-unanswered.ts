import type { QueryClient } from '@tanstack/react-query';
import { toast } from '@/components/toast/toast';
import { isUnanswered } from '@/http/client/api-error';
import { tarvikTemplateKeys } from '@/http/workspace/template-queries';

/** True where nobody knows what became of a template: repeating the request could make a second one. */
export function tellUnanswered(error: unknown, queries: QueryClient): boolean {
  if (!isUnanswered(error)) return false;
  toast.warning('没有收到服务的回复', { description: '模板可能已经保存，请先在「我的模板」中查看' });
  void queries.invalidateQueries({ queryKey: tarvikTemplateKeys.all() });
  return true;
}
