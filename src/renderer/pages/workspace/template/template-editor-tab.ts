import type { TemplateRecord } from '@/http/workspace/workspace-contract';
import { canonicalText } from '../../../ground/desk/tabs/canonical-text';
import { toWorkspaceTab } from '../../../ground/desk/tabs/layout-payload';
import {
  getWidgetInstrumentLinkCapability,
  isWidgetInstrumentLinked,
} from '../../../ground/desk/tabs/widget-link';
import { mapWorkspaceMembers } from '../../../ground/desk/tabs/widget-members';
import {
  TEMPLATE_EDITOR_TAB_PREFIX,
  type WidgetMember,
  type WorkspaceItem,
  type WorkspaceTab,
} from '../../../ground/desk/tabs/workspace-tab';

/** A passing tab that holds the template's widgets; it is never saved as a layout. */
export const createEditorTab = (template: TemplateRecord): WorkspaceTab =>
  toWorkspaceTab({
    ...template,
    id: `${TEMPLATE_EDITOR_TAB_PREFIX}${crypto.randomUUID()}`,
    sort: 0,
    templateId: template.id,
  });

/** The link of the tab writes these into its widgets as soon as they are shown. */
function withoutFollowed(member: WidgetMember): WidgetMember {
  if (!isWidgetInstrumentLinked(member)) return member;
  const { configKey = 'productUnd' } = getWidgetInstrumentLinkCapability(member.type) ?? {};
  return {
    ...member,
    config: { ...member.config, productUnd: undefined, expiration: undefined, [configKey]: undefined },
  };
}

const userMade = (widgets: readonly WorkspaceItem[]) =>
  canonicalText(mapWorkspaceMembers(widgets, withoutFollowed));

/** Whether the user has changed anything. */
export const isEdited = (before: readonly WorkspaceItem[], now: readonly WorkspaceItem[]): boolean =>
  before !== now && userMade(before) !== userMade(now);
