/*
 * Lists the members of a group as tabs and switches between them. A choice goes to the workspace
 * store, and the new shownId comes back through the props; the layout effect then has the pill
 * slide from the old tab to the new one. For this the id shown last is kept in a ref, which the
 * effect updates at its end.
 */
import { useLayoutEffect, useRef } from 'react';
import { slidePill } from '@/components/navigation/pill-motion';
import type { WidgetControlProps } from '../../../../ground/desk/catalogue/widget-view';
import { useWorkspaceStore } from '../../../../ground/desk/tabs/workspace-store';
import type { WidgetGroup } from '../../../../ground/desk/tabs/workspace-tab';
import { useWidgetOrderShortcutStore } from '../../../../shared/order-tickets/order-keys/widget-order-shortcuts';
import { GroupTab } from './GroupTab';

interface Props {
  group: WidgetGroup;
  /**
   * It can differ from the active member of the group: while that one is dragged out, the frame
   * shows another.
   */
  shownId: string;
  detachingMemberId: string | null;
  /** Of the widget that is seen. */
  controls: WidgetControlProps;
  /** Whether the click at hand is only the end of a drag. */
  endsDrag: () => boolean;
  onSplit: (memberId: string) => void;
}

export function WidgetGroupTabs({ group, shownId, detachingMemberId, controls, endsDrag, onSplit }: Props) {
  const list = useRef<HTMLDivElement>(null);
  const lastId = useRef(shownId);
  // Runs before the browser paints, so the pill is not seen at rest in the new tab before it
  // slides.
  useLayoutEffect(() => {
    const tabOf = (id: string) =>
      [...(list.current?.children ?? [])].find((tab) => (tab as HTMLElement).dataset.widgetId === id);
    const [from, to] = [tabOf(lastId.current), tabOf(shownId)];
    const pill = to?.querySelector<HTMLElement>('[data-pill]');
    // On the first run both ids are the same, and a removed member has no tab to start from;
    // neither case slides.
    if (from !== to && from instanceof HTMLElement && to instanceof HTMLElement && pill)
      slidePill(pill, from, to);
    lastId.current = shownId;
  }, [shownId]);

  // The keyboard can choose a tab with no pointer press on the frame before it, so the focus is
  // set here too.
  const choose = (memberId: string) => {
    useWorkspaceStore.getState().switchGroupWidget(group.id, memberId);
    // The keys for buying and selling follow to the widget that is seen now.
    useWidgetOrderShortcutStore.getState().focusWidget(memberId);
  };
  return (
    <div
      ref={list}
      role="tablist"
      className="flex min-w-0 items-center gap-0.5 overflow-x-auto [scrollbar-width:none]"
    >
      {group.members.map((member) => (
        <GroupTab
          key={member.id}
          member={member}
          isShown={member.id === shownId}
          isHidden={member.id === detachingMemberId}
          controls={controls}
          endsDrag={endsDrag}
          onChoose={() => choose(member.id)}
          onSplit={() => onSplit(member.id)}
        />
      ))}
    </div>
  );
}
