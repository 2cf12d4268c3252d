import { mapWorkspaceMembers } from '../../../ground/desk/tabs/widget-members';
import type { WidgetMember, WorkspaceItem } from '../../../ground/desk/tabs/workspace-tab';

const isFilled = (value: unknown) => Array.isArray(value) && value.length > 0;

function withoutFolding(member: WidgetMember): WidgetMember {
  const { expandedUnderlyingIds, knownUnderlyingIds, ...config } = member.config;
  if (!isFilled(expandedUnderlyingIds) && !isFilled(knownUnderlyingIds)) return member;
  // The risk table begins folded.
  return {
    ...member,
    config: member.type === 'positionRisk' ? { ...config, expandedUnderlyingIds: [] } : config,
  };
}

/** Tables remember which products are folded, and so name all that their user holds. The same list when none does. */
export const withoutHeldProducts = (widgets: readonly WorkspaceItem[]): readonly WorkspaceItem[] =>
  mapWorkspaceMembers(widgets, withoutFolding);
