import type { TemplateRecord } from '@/http/workspace/workspace-contract';
import { readStoredWidgets } from '../../../ground/desk/tabs/stored-widgets';
import { getWorkspaceMembers } from '../../../ground/desk/tabs/widget-members';

/** A template may be of anybody's making, and thousands of widgets would freeze the window in which orders are. */
export const MAX_TEMPLATE_WIDGETS = 100;

/** Why the template can't be opened, or nothing. */
export function findExcess({ widgets }: Pick<TemplateRecord, 'widgets'>): string | undefined {
  const count = getWorkspaceMembers(readStoredWidgets(widgets)).length;
  if (count <= MAX_TEMPLATE_WIDGETS) return undefined;
  return `模板有 ${count} 个组件，最多可打开 ${MAX_TEMPLATE_WIDGETS} 个`;
}
