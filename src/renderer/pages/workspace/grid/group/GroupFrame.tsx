import { memo, useEffect } from 'react';
import { cn } from '@/ui/cn';
import { getActiveMember } from '../../../../ground/desk/tabs/widget-members';
import type { WidgetGroup } from '../../../../ground/desk/tabs/workspace-tab';
import { useWidgetOrderShortcutStore } from '../../../../shared/order-tickets/order-keys/widget-order-shortcuts';
import { WidgetWrapper } from '../../frame/WidgetWrapper';
import { GroupBar } from './GroupBar';
import type { GroupActions } from './group-actions';

interface Props {
  group: WidgetGroup;
  isReady: boolean;
  /** The member that is being dragged out; the frame shows another one meanwhile. */
  detachingMemberId: string | null;
  actions: GroupActions;
}

/** The keys for buying and selling must not trade what a hidden member shows. */
function useOrderKeysOfShown({ members }: WidgetGroup, shownId: string, isDetaching: boolean): void {
  useEffect(() => {
    const { focusedWidgetId, focusWidget } = useWidgetOrderShortcutStore.getState();
    // The one that is being dragged out is seen, and keeps them.
    if (!isDetaching && members.some(({ id }) => id === focusedWidgetId)) focusWidget(shownId);
  }, [members, shownId, isDetaching]);
}

/** Several widgets in one frame. All of them go on while one is seen. */
export const GroupFrame = memo(function GroupFrame({ group, isReady, detachingMemberId, actions }: Props) {
  const staying = group.members.find(({ id }) => id !== detachingMemberId);
  const shown = detachingMemberId === null || !staying ? getActiveMember(group) : staying;
  useOrderKeysOfShown(group, shown.id, detachingMemberId !== null);
  return (
    <div
      className="group-nested-grid relative size-full overflow-hidden rounded-md border bg-card"
      // The bar belongs to the widget that is seen, as a title bar does.
      onPointerDownCapture={() => useWidgetOrderShortcutStore.getState().focusWidget(shown.id)}
    >
      <GroupBar
        group={group}
        shown={shown}
        isReady={isReady}
        detachingMemberId={detachingMemberId}
        actions={actions}
      />
      {group.members.map((member) => (
        <div
          key={member.id}
          gs-id={member.id}
          data-active={member === shown ? '' : undefined}
          className={cn(
            'group-nested-item absolute inset-x-0 top-8 bottom-0',
            member !== shown && 'pointer-events-none invisible',
          )}
        >
          <WidgetWrapper widget={member} grouped contentReady={isReady} />
        </div>
      ))}
    </div>
  );
});
