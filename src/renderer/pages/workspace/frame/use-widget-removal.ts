import { type RefObject, useRef } from 'react';
import { usePrefersReducedMotion } from '@/components/decorative/use-prefers-reduced-motion';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';

const EXIT: Keyframe[] = [
  { opacity: 1, scale: 1 },
  { opacity: 0, scale: 0.96 },
];

/** Lets the frame fade, then takes the widget off the tab. */
export function useWidgetRemoval(widgetId: string, frame: RefObject<HTMLElement | null>): () => void {
  const reducedMotion = usePrefersReducedMotion();
  const isRemoving = useRef(false);
  return () => {
    if (isRemoving.current) return;
    const { activeTabId: tabId, removeWidget } = useWorkspaceStore.getState();
    if (reducedMotion || !frame.current?.animate) return removeWidget(widgetId);

    isRemoving.current = true;
    const exit = frame.current.animate(EXIT, {
      duration: 160,
      easing: 'cubic-bezier(0.22, 1, 0.36, 1)',
      fill: 'forwards',
    });
    exit.onfinish = () => {
      isRemoving.current = false;
      // The user may have gone to a copy of the tab, which holds widgets with the same ids.
      removeWidget(widgetId, tabId);
    };
  };
}
