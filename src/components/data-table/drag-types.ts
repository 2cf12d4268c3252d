import {
  type Active,
  type CollisionDetection,
  closestCenter,
  type DroppableContainer,
  type Modifier,
} from '@dnd-kit/core';

type DragType = 'column' | 'row';

const dragTypeOf = (item: Active | DroppableContainer | null): DragType | undefined =>
  item?.data.current?.dndType;

/** Columns move sideways, rows up and down. */
export const restrictByDragType: Modifier = ({ active, transform }) => {
  const type = dragTypeOf(active);
  if (type === 'column') return { ...transform, y: 0 };
  if (type === 'row') return { ...transform, x: 0 };
  return transform;
};

/** The nearest target of the dragged item's own kind: a row never lands on a column. */
export const collisionByDragType: CollisionDetection = (drag) => {
  const type = dragTypeOf(drag.active);
  if (!type) return closestCenter(drag);
  const droppableContainers = drag.droppableContainers.filter((target) => dragTypeOf(target) === type);
  return closestCenter({ ...drag, droppableContainers });
};

/** Dragging is for the pointer; the keyboard has keys of its own for it and needs no words of the drag kit. */
export const SILENT_DRAGGING = {
  announcements: {
    onDragStart: () => undefined,
    onDragOver: () => undefined,
    onDragEnd: () => undefined,
    onDragCancel: () => undefined,
  },
  screenReaderInstructions: { draggable: '' },
};
