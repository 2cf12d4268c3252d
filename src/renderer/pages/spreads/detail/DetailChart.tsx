import { type PointerEvent, type ReactNode, useState } from 'react';
import { useElementSize } from '@/components/use-element-size';
import { pointIn } from '@/ui/page-scale';
import { PlotGrid } from '../../../shared/spread-matrix/views/chart/PlotGrid';
import { type Plot, type Range, scaleX, scaleY } from '../../../shared/spread-matrix/views/chart/plot';

interface Scales {
  x: (value: number) => number;
  y: (value: number) => number;
}

interface Props {
  label: string;
  /** What lies along the bottom. */
  span: Range;
  range: Range;
  /** As many marks below the plot as have room. */
  marksFor: (most: number) => readonly { at: number; text: string }[];
  /** Where the points are, in their order. */
  points: readonly number[];
  /** What is known of the point under the pointer. */
  tipFor: (index: number) => ReactNode;
  legend?: ReactNode;
  children: (scales: Scales) => ReactNode;
}

const HEIGHT = 300;
const MARK_ROOM = 70;

function nearestIndex(points: readonly number[], value: number): number {
  let best = 0;
  points.forEach((point, index) => {
    if (Math.abs(point - value) < Math.abs((points[best] ?? 0) - value)) best = index;
  });
  return best;
}

/** A drawing as wide as its place, which tells of the point under the pointer. */
export function DetailChart({ label, span, range, marksFor, points, tipFor, legend, children }: Props) {
  const [box, size] = useElementSize<HTMLDivElement>();
  const [index, setIndex] = useState<number | null>(null);
  const width = size?.width ?? 0;
  const plot: Plot = {
    width,
    height: HEIGHT,
    left: 58,
    right: width - 24,
    top: 18,
    bottom: 262,
    textSize: 11,
  };
  const scales: Scales = { x: scaleX(plot, span), y: scaleY(plot, range) };
  const point = (event: PointerEvent<HTMLElement>) => {
    const { x } = pointIn(event.currentTarget, event);
    const isInside = x >= plot.left && x <= plot.right;
    const value = span.low + ((x - plot.left) / (plot.right - plot.left)) * (span.high - span.low);
    setIndex(isInside && points.length > 0 ? nearestIndex(points, value) : null);
  };
  const at = index === null ? undefined : points[index];
  const marks = marksFor(Math.floor((plot.right - plot.left) / MARK_ROOM));
  return (
    <div>
      <div
        ref={box}
        role="img"
        aria-label={label}
        className="relative h-75"
        onPointerMove={point}
        onPointerLeave={() => setIndex(null)}
      >
        {width > 0 && (
          <svg viewBox={`0 0 ${width} ${HEIGHT}`} aria-hidden="true" className="block size-full">
            <PlotGrid
              plot={plot}
              range={range}
              marks={marks.map(({ at: x, text }) => ({ x: scales.x(x), text }))}
            />
            {children(scales)}
            {at !== undefined && (
              <line
                x1={scales.x(at)}
                x2={scales.x(at)}
                y1={plot.top}
                y2={plot.bottom}
                strokeDasharray="3 4"
                className="stroke-muted-foreground"
              />
            )}
          </svg>
        )}
      </div>
      {legend && <div className="flex flex-wrap justify-center gap-4 text-2xs">{legend}</div>}
      {/* Below the lines, as it would cover them in a narrow place. */}
      {index !== null && at !== undefined && (
        <div className="mt-2 rounded-md border px-3 py-2 text-2xs">{tipFor(index)}</div>
      )}
    </div>
  );
}
