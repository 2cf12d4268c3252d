import { type PointerEvent, type ReactNode, type RefObject, useState } from 'react';
import { pointIn } from '@/ui/page-scale';
import { ChartCursor } from './ChartCursor';
import { ChartLabels } from './ChartTexts';
import { isCovered, readCursor } from './chart-cursor';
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
  const [pointer, setPointer] = useState<number>();
  const cursor = live && pointer !== undefined ? readCursor(model, box, pointer) : undefined;
  // The cursor's figures hide a name as a whole or not at all.
  const labels = cursor ? model.labels.filter((label) => !isCovered(cursor, label, box)) : model.labels;
  const follow = (event: PointerEvent<HTMLElement>) =>
    setPointer(pointIn(event.currentTarget, event).x / box.scaleX);
  // A finger moves the cursor, and nothing of the page around.
  const followAlone = (event: PointerEvent<HTMLElement>) => {
    if (event.pointerType === 'touch') event.stopPropagation();
    follow(event);
  };
  const lift = (event: PointerEvent<HTMLElement>) => {
    if (event.pointerType === 'mouse') return;
    event.stopPropagation();
    setPointer(undefined);
  };
  return (
    <div
      ref={element}
      className="relative size-full touch-none overflow-hidden"
      onPointerDown={followAlone}
      onPointerEnter={follow}
      onPointerMove={followAlone}
      onPointerLeave={() => setPointer(undefined)}
      onPointerUp={lift}
      onPointerCancel={lift}
    >
      <svg
        role="img"
        aria-label="策略盈亏图"
        className="absolute inset-0 size-full overflow-hidden"
        viewBox={`0 0 ${box.width} ${box.height}`}
        preserveAspectRatio="none"
      >
        {children}
        <ChartLabels labels={labels} box={box} />
        {cursor && <ChartCursor cursor={cursor} frame={model.frame} box={box} />}
      </svg>
    </div>
  );
}
