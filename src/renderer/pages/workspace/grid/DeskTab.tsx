import './widget-grid.css';
import { useRef, useState } from 'react';
import type { WorkspaceTab } from '../../../ground/desk/tabs/workspace-tab';
import type { AddWidget } from './add-widget';
import type { DeskGrid } from './engine/desk-grid';
import { GridItem } from './GridItem';
import { useGroupActions } from './group/use-group-actions';
import type { MergePreview } from './merge-preview';
import { PlaceBox, PlacementBoxes } from './PlaceBox';
import { readShownItems } from './shown-items';
import type { Detaching } from './split-drag';
import { useAddPreview } from './use-add-preview';
import { useAddWidget } from './use-add-widget';
import { useDeskGrid } from './use-desk-grid';
import { usePainted } from './use-painted';

export interface DeskProps {
  /** The type that the panel for adding widgets points at: the grid shows where one would go. */
  previewWidgetType?: string | null;
  /** The widget whose frame a new one is to join. */
  mergeIntoWidgetId?: string | null;
  /** Is given the function that adds a widget, and one that refuses whenever the grid can't. */
  onAddWidgetReady?: (addWidget: AddWidget) => void;
  /** A widget is being moved, resized or taken out of its group. */
  onLayoutInteractionChange?: (active: boolean) => void;
}

/** One tab's widgets: first their frames, and as soon as these are on the screen what is in them. */
export function DeskTab({ tab, ...props }: DeskProps & { tab: WorkspaceTab }) {
  const { previewWidgetType = null, mergeIntoWidgetId = null } = props;
  const canvas = useRef<HTMLDivElement>(null);
  const desk = useRef<DeskGrid>(null);
  const isReady = usePainted();
  const [draggedId, setDraggedId] = useState<string | null>(null);
  const [draggedMerge, setDraggedMerge] = useState<MergePreview | null>(null);
  const [detaching, setDetaching] = useState<Detaching | null>(null);
  const view = {
    readItems: () => readShownItems(tab.id),
    onInteraction: (active: boolean) => props.onLayoutInteractionChange?.(active),
    showDragged: setDraggedId,
    showMergePreview: setDraggedMerge,
    showDetaching: setDetaching,
  };
  const groupActions = useGroupActions(desk, view);
  useDeskGrid(desk, canvas, tab, isReady, view);
  useAddWidget(tab, isReady, mergeIntoWidgetId, props.onAddWidgetReady);
  const addition = useAddPreview(tab.widgets, isReady ? previewWidgetType : null, mergeIntoWidgetId);
  const merge = draggedMerge ?? addition.merge;
  const dragHint = draggedMerge ? '松开鼠标合并为一组' : '按住 Ctrl 拖到另一组件上可合并';

  return (
    <div ref={canvas} className="workspace-canvas relative size-full overflow-hidden">
      <div className="workspace-grid-stack" data-merge-preview-active={merge ? '' : undefined}>
        {tab.widgets.map((item) => (
          <GridItem
            key={item.id}
            item={item}
            isReady={isReady}
            dragHint={item.id === draggedId ? dragHint : null}
            previewGroup={merge?.targetId === item.id ? merge.group : null}
            detachingMemberId={detaching?.groupId === item.id ? detaching.memberId : null}
            groupActions={groupActions}
          />
        ))}
      </div>
      {detaching?.place && <PlaceBox place={detaching.place} />}
      {addition.placement && !detaching && <PlacementBoxes {...addition.placement} />}
    </div>
  );
}
