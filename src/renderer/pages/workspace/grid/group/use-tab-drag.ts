import { GridStack } from 'gridstack';
import { type RefObject, useEffect, useRef } from 'react';
import { boxIn } from '@/ui/page-scale';
import type { GroupActions } from './group-actions';
import { createGroupTabDragHelper, getGroupMemberFrame } from './tab-ghost';

/**
 * Lets the user drag members out of the group by their tabs. The returned function tells whether a click is only
 * the end of such a drag.
 */
export function useTabDrag(
  bar: RefObject<HTMLElement | null>,
  groupId: string,
  memberKey: string,
  isReady: boolean,
  actions: GroupActions,
): () => boolean {
  const endsDrag = useRef(false);

  // biome-ignore lint/correctness/useExhaustiveDependencies: other members have other tabs
  useEffect(() => {
    if (!isReady) return;
    const tabs = [...(bar.current?.querySelectorAll<HTMLElement>('.widget-group-tab') ?? [])];
    for (const tab of tabs) {
      let ghost: HTMLElement | null = null;
      GridStack.getDD().dragIn(tab, {
        appendTo: 'body',
        helper: () => {
          ghost = createGroupTabDragHelper(tab);
          return ghost;
        },
        start: () => {
          const frame = getGroupMemberFrame(tab);
          if (!ghost || !frame) return;
          const { width, height } = boxIn(document.body, frame);
          Object.assign(ghost.style, { width: `${width}px`, height: `${height}px` });
          endsDrag.current = true;
          actions.beginSplitDrag(groupId, tab.dataset.widgetId ?? '');
        },
        drag: () => {
          if (ghost) actions.moveSplitDrag(ghost);
        },
        stop: () => {
          ghost = null;
          actions.dropSplitDrag();
          // The click that belongs to this release comes before anything else.
          setTimeout(() => {
            endsDrag.current = false;
          });
        },
      });
    }
    return () => {
      for (const tab of tabs) GridStack.getDD().draggable(tab, 'destroy');
    };
  }, [bar, groupId, memberKey, isReady, actions]);

  return () => endsDrag.current;
}
