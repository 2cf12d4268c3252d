import { findWidgetFacts } from '../catalogue/widget-catalogue';
import type { InstrumentLinkCapability, ProductSelection, TabInstrumentLink } from './link-types';
import { getWorkspaceMembers, mapWorkspaceMembers, patchMemberConfig } from './widget-members';
import type { WidgetMember, WorkspaceItem } from './workspace-tab';

export const INSTRUMENT_LINK_ENABLED_CONFIG_KEY = 'instrumentLinkEnabled';

export const getWidgetInstrumentLinkCapability = (type: string): InstrumentLinkCapability | undefined =>
  findWidgetFacts(type)?.instrumentLink;

export const supportsWidgetInstrumentLink = (type: string): boolean =>
  (getWidgetInstrumentLinkCapability(type)?.role ?? 'none') !== 'none';

/** A widget whose switch was never set is linked. */
export const isWidgetInstrumentLinked = (member: WidgetMember): boolean =>
  supportsWidgetInstrumentLink(member.type) && member.config[INSTRUMENT_LINK_ENABLED_CONFIG_KEY] !== false;

export const hasLinkedWidget = (widgets: readonly WorkspaceItem[]): boolean =>
  getWorkspaceMembers(widgets).some(isWidgetInstrumentLinked);

export const setWidgetInstrumentLinkEnabled = (member: WidgetMember, enabled: boolean): WidgetMember =>
  supportsWidgetInstrumentLink(member.type)
    ? patchMemberConfig(member, { [INSTRUMENT_LINK_ENABLED_CONFIG_KEY]: enabled })
    : member;

/** Gives a widget its first switch position; one that was chosen stays. */
export const withDefaultWidgetInstrumentLinkEnabled = (
  member: WidgetMember,
  enabled: boolean,
): WidgetMember =>
  typeof member.config[INSTRUMENT_LINK_ENABLED_CONFIG_KEY] === 'boolean'
    ? member
    : setWidgetInstrumentLinkEnabled(member, enabled);

export const sameProductSelection = (one: ProductSelection | null, other: ProductSelection | null): boolean =>
  one?.productUnd === other?.productUnd && one?.expiration === other?.expiration;

/** Writes into the widget what its role lets it receive. */
export function applyLinkValueToWidget(
  member: WidgetMember,
  instrumentId?: string,
  selection?: ProductSelection | null,
): WidgetMember {
  const capability = getWidgetInstrumentLinkCapability(member.type);
  switch (capability?.role) {
    case 'receive-only':
      return instrumentId && capability.configKey
        ? patchMemberConfig(member, { [capability.configKey]: instrumentId })
        : member;
    case 'bidirectional':
    case 'receive-product':
      return selection
        ? patchMemberConfig(member, { productUnd: selection.productUnd, expiration: selection.expiration })
        : member;
    default:
      return member;
  }
}

export function applyLinkValueToMembers(
  widgets: readonly WorkspaceItem[],
  isReceiver: (member: WidgetMember) => boolean,
  instrumentId: string,
  selection?: ProductSelection | null,
): { readonly changed: boolean; readonly widgets: readonly WorkspaceItem[] } {
  const next = mapWorkspaceMembers(widgets, (member) =>
    isReceiver(member) ? applyLinkValueToWidget(member, instrumentId, selection) : member,
  );
  return { changed: next !== widgets, widgets: next };
}

/** Brings a widget in line with what its tab follows. */
export const syncWidgetWithInstrumentLink = <Member extends WidgetMember>(
  member: Member,
  link: TabInstrumentLink | undefined,
): Member => {
  if (!link || !isWidgetInstrumentLinked(member)) return member;
  const synced = applyLinkValueToWidget(member, link.effectiveInstrumentId, link.productSelection);
  return synced === member ? member : { ...member, config: synced.config };
};
