import { useEffect, useState } from 'react';
import { createFrameTask } from '@/components/charts/frame-task';

/** The part of a scrolling area that can be seen, in its own pixels. */
export interface ViewRect {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
}

const rectOf = ({ scrollLeft, scrollTop, clientWidth, clientHeight }: HTMLElement): ViewRect => ({
  left: scrollLeft,
  top: scrollTop,
  width: clientWidth,
  height: clientHeight,
});

/** Renders with every frame of a scroll: for the smallest component that shows it. */
export function useViewRect(area: HTMLElement): ViewRect {
  const [rect, setRect] = useState(() => rectOf(area));
  useEffect(() => {
    const { schedule, cancel } = createFrameTask(() => setRect(rectOf(area)));
    const observer = new ResizeObserver(schedule);
    observer.observe(area);
    area.addEventListener('scroll', schedule, { passive: true });
    return () => {
      area.removeEventListener('scroll', schedule);
      observer.disconnect();
      cancel();
    };
  }, [area]);
  return rect;
}
