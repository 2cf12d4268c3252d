/*
 * Draws the bar on top of a group, which is at once its tab list, its drag handle and the place
 * for its menus. The controls are read once for the shown member and passed on to the link switch,
 * the tabs and the header controls, so all of them act on the same widget. Dragging a tab out is
 * wired up here as well, and its answer to whether a click ends a drag goes down to the tabs.
 */
import { useRef } from 'react';
import { cn } from '@/ui/cn';
import { useWorkspaceStore } from '../../../../ground/desk/tabs/workspace-store';
import type { WidgetGroup, WidgetMember } from '../../../../ground/desk/tabs/workspace-tab';
import { WIDGET_CONTROLS_CLASS } from '../../frame/frame-classes';
import { LinkToggle } from '../../frame/LinkToggle';
import { useWidgetControls } from '../../frame/use-widget-controls';
import { WidgetChromeMenuButton } from '../../frame/WidgetChromeMenuButton';
import { WidgetHeaderControls } from '../../frame/WidgetHeaderControls';
import type { GroupActions } from './group-actions';
import { useTabDrag } from './use-tab-drag';
import { WidgetGroupTabs } from './WidgetGroupTabs';

interface Props {
  group: WidgetGroup;
  shown: WidgetMember;
  /**
   * While this is false no tab can be dragged out, because useTabDrag attaches nothing.
   */
  isReady: boolean;
  detachingMemberId: string | null;
  actions: GroupActions;
}

/** The tabs of a group with the controls of the widget that is seen. The group is dragged by what is left free. */
export function GroupBar({ group, shown, isReady, detachingMemberId, actions }: Props) {
  const bar = useRef<HTMLDivElement>(null);
  const controls = useWidgetControls(shown, true);
  // The drag handlers are attached again when this text changes, for example from
  // "a:chart,b:orders" to "a:chart". A string is compared by its content, so a new members array
  // with the same ids and types in the same order leaves them alone.
  const memberKey = group.members.map(({ id, type }) => `${id}:${type}`).join();
  const endsDrag = useTabDrag(bar, group.id, memberKey, isReady, actions);
  // Takes the id of the group, whereas the menu in a tab removes one member by its own id.
  const removeGroup = () => useWorkspaceStore.getState().removeWidget(group.id);
  return (
    <div
      ref={bar}
      data-detaching={detachingMemberId === null ? undefined : ''}
      className={cn(
        'widget-group-move-handle widget-group-tabs-overlay @container/titlebar flex h-8 cursor-grab items-center gap-1 border-b pr-1 pl-1 select-none active:cursor-grabbing',
        detachingMemberId !== null && 'pointer-events-none',
      )}
    >
      {controls.hasSwitch && (
        <span
          className={cn(WIDGET_CONTROLS_CLASS, 'flex h-full shrink-0 items-center border-r border-line pr-1')}
        >
          <LinkToggle key={shown.id} {...controls} />
        </span>
      )}
      <WidgetGroupTabs
        group={group}
        shownId={shown.id}
        detachingMemberId={detachingMemberId}
        controls={controls.props}
        endsDrag={endsDrag}
        onSplit={(memberId) => actions.split(group.id, memberId)}
      />
      <span className={cn(WIDGET_CONTROLS_CLASS, 'ml-auto flex shrink-0 cursor-auto items-center gap-1')}>
        <WidgetHeaderControls key={shown.id} at="end" type={shown.type} controls={controls.props} />
        <WidgetChromeMenuButton
          widgetId={group.id}
          ariaLabel="组合菜单"
          removeLabel="删除整组"
          allowInsert={false}
          onRemove={removeGroup}
        />
      </span>
    </div>
  );
}
