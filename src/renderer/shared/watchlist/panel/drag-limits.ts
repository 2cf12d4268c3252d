import type { Modifier } from '@dnd-kit/core';

const upAndDown: Modifier = ({ transform }) => ({ ...transform, x: 0 });

const withinScroller: Modifier = ({ transform, draggingNodeRect, scrollableAncestorRects: [scroller] }) => {
  if (!draggingNodeRect || !scroller) return transform;
  const highest = scroller.top - draggingNodeRect.top;
  const lowest = scroller.top + scroller.height - draggingNodeRect.bottom;
  return { ...transform, y: Math.max(highest, Math.min(transform.y, lowest)) };
};

/** A dragged row moves up and down, and not out of its list. */
export const WATCHLIST_DND_MODIFIERS = [upAndDown, withinScroller];
