import { readStoredWidgets } from '../../../ground/desk/tabs/stored-widgets';
import { mapWorkspaceMembers } from '../../../ground/desk/tabs/widget-members';
import type { WorkspaceItem } from '../../../ground/desk/tabs/workspace-tab';

/** Nothing on the screen shows or sets them, and a template may be of anybody's making. */
const HIDDEN_TERMS = ['skipOrderConfirm', 'hedgeFlag'];

/** A template's widgets with flash orders that do no more than they show. */
export const withoutHiddenOrderTerms = (widgets: readonly unknown[]): readonly WorkspaceItem[] =>
  mapWorkspaceMembers(readStoredWidgets(widgets), (member) => {
    if (member.type !== 'ladderOrder') return member;
    const shown = Object.entries(member.config).filter(([name]) => !HIDDEN_TERMS.includes(name));
    return { ...member, config: Object.fromEntries(shown) };
  });
