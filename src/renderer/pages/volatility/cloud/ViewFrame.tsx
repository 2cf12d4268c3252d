import { type PointerEvent, useRef, useState } from 'react';
import { clamp } from '@/shared-core/format/numbers';
import { type Point, pointIn } from '@/ui/page-scale';
import { MINIMAP_PADDING, type MinimapMetrics } from './minimap-metrics';
import { useViewRect, type ViewRect } from './use-view-rect';

/** The visible part on the small map, in its pixels. */
function frameOf(view: ViewRect, metrics: MinimapMetrics): ViewRect {
  const width = Math.min(view.width * metrics.scaleX, metrics.minimapContentWidth);
  const height = Math.min(view.height * metrics.scaleY, metrics.minimapContentHeight);
  return {
    left: clamp(view.left * metrics.scaleX, 0, metrics.minimapContentWidth - width),
    top: clamp(view.top * metrics.scaleY, 0, metrics.minimapContentHeight - height),
    width,
    height,
  };
}

interface Grip {
  readonly at: Point;
  readonly scrollLeft: number;
  readonly scrollTop: number;
}

interface Props {
  /** What scrolls. */
  area: HTMLElement;
  metrics: MinimapMetrics;
  isDark: boolean;
}

/** Frames what can be seen of the cloud, and moves it when it is dragged. */
export function ViewFrame({ area, metrics, isDark }: Props) {
  const { left, top, ...size } = frameOf(useViewRect(area), metrics);
  const grip = useRef<Grip | null>(null);
  const [isHeld, setHeld] = useState(false);

  // The frame itself moves meanwhile: distances are taken on the area, which stands still.
  function take(event: PointerEvent<HTMLElement>): void {
    if (event.button !== 0) return;
    event.stopPropagation();
    event.currentTarget.setPointerCapture(event.pointerId);
    grip.current = { at: pointIn(area, event), scrollLeft: area.scrollLeft, scrollTop: area.scrollTop };
    setHeld(true);
  }
  function move(event: PointerEvent): void {
    if (!grip.current) return;
    const { x, y } = pointIn(area, event);
    const { at, scrollLeft, scrollTop } = grip.current;
    area.scrollLeft = scrollLeft + (x - at.x) / metrics.scaleX;
    area.scrollTop = scrollTop + (y - at.y) / metrics.scaleY;
  }
  function release(): void {
    grip.current = null;
    setHeld(false);
  }
  const shade = (isHeld ? 20 : 10) + (isDark ? 5 : 0);
  const ink = (percent: number) => `color-mix(in srgb, var(--cloud-map-frame) ${percent}%, transparent)`;
  return (
    <div
      className="absolute cursor-move touch-none border-2"
      style={{
        left: MINIMAP_PADDING + left,
        top: MINIMAP_PADDING + top,
        ...size,
        borderColor: ink(isHeld ? 100 : 80),
        boxShadow: `0 0 0 999px ${ink(shade)}`,
      }}
      onPointerDown={take}
      onPointerMove={move}
      onLostPointerCapture={release}
    />
  );
}
