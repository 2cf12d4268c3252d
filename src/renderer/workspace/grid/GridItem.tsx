/*
 * Renders one workspace item inside the elements the grid library expects, as a group with its
 * members or as a single widget.
 */
import { memo } from 'react';
import { WidgetFrame } from '../frame/WidgetFrame';
import { isWidgetGroup } from '../tabs/widget-members';
import type { WidgetGroup, WorkspaceItem } from '../tabs/workspace-tab';
import { GroupFrame } from './group/GroupFrame';
import type { GroupActions } from './group/group-actions';

/**
 * The component is memoised, so these props are compared by identity: `item` and `groupActions`
 * should keep theirs while nothing changes.
 */
interface Props {
  item: WorkspaceItem;
  isReady: boolean;
  isDragged: boolean;
  /** What the widget's frame would become. */
  previewGroup: WidgetGroup | null;
  /**
   * Only used when the item is a group; a single widget ignores it, just as a group ignores
   * `previewGroup`.
   */
  detachingMemberId: string | null;
  groupActions: GroupActions;
}

/** The element that the layout kit moves. Its classes and place belong to the kit. */
export const GridItem = memo(function GridItem({
  item,
  isReady,
  isDragged,
  previewGroup,
  detachingMemberId,
  groupActions,
}: Props) {
  // The `gs-id` ties the element to the item, so that the library's layout can be matched to it.
  return (
    <div className="grid-stack-item" gs-id={item.id}>
      <div className="grid-stack-item-content">
        {isWidgetGroup(item) ? (
          <GroupFrame
            group={item}
            isReady={isReady}
            detachingMemberId={detachingMemberId}
            actions={groupActions}
          />
        ) : (
          <WidgetFrame widget={item} contentReady={isReady} previewGroup={previewGroup} />
        )}
      </div>
      {isDragged && <DragMergeHint />}
    </div>
  );
});

/**
 * Lets the pointer through, so it does not get in the way of the drag it explains.
 */
const DragMergeHint = () => (
  <span className="pointer-events-none absolute inset-x-3 bottom-3 z-10 mx-auto w-fit max-w-full truncate rounded-sm border bg-popover px-2 py-0.5 text-xs text-muted-foreground shadow-float">
    按住 Ctrl 拖到另一组件上可合并
  </span>
);
