import { type PointerEvent, type ReactNode, type RefObject, useState } from 'react';
import { pointIn } from '@/ui/page-scale';
import { ChartCursor } from './ChartCursor';
import type { ChartBox } from './chart-frame';
import type { StrategyChartModel } from './chart-model';

type ChartSurfaceProps = {
  element: RefObject<HTMLDivElement | null>;
  model: StrategyChartModel;
  box: ChartBox;
  /** Whether the pointer reads values. */
  live: boolean;
  children: ReactNode;
};

/** The drawing with the cursor on top. What lies below it is not drawn anew when the pointer moves. */
export function ChartSurface({ element, model, box, live, children }: ChartSurfaceProps) {
  const [cursor, setCursor] = useState<number>();
  const follow = (event: PointerEvent<HTMLElement>) =>
    setCursor(pointIn(event.currentTarget, event).x / box.scaleX);
  // A finger moves the cursor, and nothing of the page around.
  const followAlone = (event: PointerEvent<HTMLElement>) => {
    if (event.pointerType === 'touch') event.stopPropagation();
    follow(event);
  };
  const lift = (event: PointerEvent<HTMLElement>) => {
    if (event.pointerType === 'mouse') return;
    event.stopPropagation();
    setCursor(undefined);
  };
  return (
    <div
      ref={element}
      className="relative size-full touch-none overflow-hidden"
      onPointerDown={followAlone}
      onPointerEnter={follow}
      onPointerMove={followAlone}
      onPointerLeave={() => setCursor(undefined)}
      onPointerUp={lift}
      onPointerCancel={lift}
    >
      <svg
        aria-hidden="true"
        className="absolute inset-0 size-full overflow-hidden"
        viewBox={`0 0 ${box.width} ${box.height}`}
        preserveAspectRatio="none"
      >
        {children}
        {live && cursor !== undefined && <ChartCursor model={model} box={box} x={cursor} />}
      </svg>
    </div>
  );
}
