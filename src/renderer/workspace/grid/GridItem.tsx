import { memo } from 'react';
import { WidgetFrame } from '../frame/WidgetFrame';
import { getActiveMember, isWidgetGroup } from '../tabs/widget-members';
import type { WidgetGroup, WorkspaceItem } from '../tabs/workspace-tab';

interface Props {
  item: WorkspaceItem;
  isReady: boolean;
  isDragged: boolean;
  previewGroup: WidgetGroup | null;
}

/** The element that the layout kit moves. Its classes and place belong to the kit. */
export const GridItem = memo(function GridItem({ item, isReady, isDragged, previewGroup }: Props) {
  return (
    <div className="grid-stack-item" gs-id={item.id}>
      <div className="grid-stack-item-content">
        <WidgetFrame
          widget={isWidgetGroup(item) ? getActiveMember(item) : item}
          contentReady={isReady}
          previewGroup={previewGroup}
        />
      </div>
      {isDragged && <DragMergeHint />}
    </div>
  );
});

const DragMergeHint = () => (
  <span className="pointer-events-none absolute inset-x-3 bottom-3 z-10 mx-auto w-fit max-w-full truncate rounded-sm border bg-popover px-2 py-0.5 text-xs text-muted-foreground shadow-float">
    按住 Ctrl 拖到另一组件上可合并
  </span>
);
