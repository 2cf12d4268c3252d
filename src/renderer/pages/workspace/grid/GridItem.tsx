/*
 * Draws one item of a tab as a Gridstack element, filled with a group frame or a single widget,
 * depending on what the item is. DeskTab hands null for the hint, preview and detaching member to
 * items they don't concern, so memo can skip those while another item is dragged.
 */
import { memo } from 'react';
import { isWidgetGroup } from '../../../ground/desk/tabs/widget-members';
import type { WidgetGroup, WorkspaceItem } from '../../../ground/desk/tabs/workspace-tab';
import { WidgetWrapper } from '../frame/WidgetWrapper';
import { holdItem } from './engine/desk-grid';
import { GroupFrame } from './group/GroupFrame';
import type { GroupActions } from './group/group-actions';

interface Props {
  item: WorkspaceItem;
  isReady: boolean;
  /** Is shown on the widget while it is dragged. */
  dragHint: string | null;
  /** What the widget's frame would become. */
  previewGroup: WidgetGroup | null;
  /**
   * Reaches only a group's frame; previewGroup reaches only a single widget.
   */
  detachingMemberId: string | null;
  groupActions: GroupActions;
}

/** The element that the layout kit moves. Its classes and place belong to the kit. */
export const GridItem = memo(function GridItem({
  item,
  isReady,
  dragHint,
  previewGroup,
  detachingMemberId,
  groupActions,
}: Props) {
  // holdItem must stay one constant function: with a new ref on each render React would run its
  // cleanup and take the item off the grid. DeskGrid.setItems finds the element by its gs-id.
  return (
    <div ref={holdItem} className="grid-stack-item" gs-id={item.id}>
      <div className="grid-stack-item-content">
        {isWidgetGroup(item) ? (
          <GroupFrame
            group={item}
            isReady={isReady}
            detachingMemberId={detachingMemberId}
            actions={groupActions}
          />
        ) : (
          <WidgetWrapper widget={item} contentReady={isReady} previewGroup={previewGroup} />
        )}
      </div>
      {dragHint !== null && (
        <span className="pointer-events-none absolute inset-x-3 bottom-3 z-10 mx-auto w-fit max-w-full truncate rounded-sm border bg-popover px-2 py-0.5 text-xs text-muted-foreground shadow-float">
          {dragHint}
        </span>
      )}
    </div>
  );
});
