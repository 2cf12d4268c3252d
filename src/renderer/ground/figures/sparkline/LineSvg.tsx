/*
 * Draws a series as a small SVG line above a shaded area, with an optional second line and the
 * first and last times below. `LineSvg` turns short series away, so `Drawing` and its hooks run
 * only with two points or more. `Drawing` measures its box, has the paths built for that width and
 * paints them; both lines span the full width, but each is scaled to its own values.
 */
import { useMemo, useState } from 'react';
import { useElementSize } from '@/components/use-element-size';
import { formatTime, instantOf } from '@/shared-core/clock';
import { cn } from '@/ui/cn';
import { buildSparklinePaths, type SparklinePoint } from './sparkline-paths';

/**
 * Added below the line for the times: a height of 48 gives a picture of 62, with the text's
 * baseline at 56.
 */
const TIME_ROOM = 14;

type LineSvgProps = {
  data: readonly SparklinePoint[];
  /** A second line on a scale of its own, such as the volatility of the same minutes. */
  indicatorData?: readonly SparklinePoint[];
  /** Until the box has been measured; from then on the line fills it. */
  width?: number;
  /** Without the line of times. */
  height?: number;
  lineColor?: string;
  strokeWidth?: number;
  indicatorColor?: string;
  showTime?: boolean;
  className?: string;
};

/**
 * Ids count for the whole document; with a shared one, several sparklines would all be filled from
 * the same gradient.
 */
const randomId = () =>
  `areaGradient-${Array.from({ length: 7 }, () => Math.floor(Math.random() * 36).toString(36)).join('')}`;

const timeOf = (point: SparklinePoint | undefined) =>
  point?.time ? formatTime(instantOf(point.time), 'HH:mm') : '';

/** A day's prices as a small line; nothing below two points. */
export function LineSvg({ data, ...props }: LineSvgProps) {
  return data.length < 2 ? null : <Drawing data={data} {...props} />;
}

function Drawing({
  data,
  indicatorData,
  width: firstWidth = 164,
  height = 48,
  lineColor = 'var(--zent-green)',
  strokeWidth = 1.2,
  indicatorColor = 'var(--zent-open-interest)',
  showTime = true,
  className,
}: LineSvgProps) {
  const [box, size] = useElementSize<HTMLDivElement>();
  // A measured width of 0 falls back too, as a view box without width would draw nothing.
  const width = size?.width || firstWidth;
  // Kept as state so that the id stays the same between renders and the area's fill goes on
  // pointing to its gradient.
  const [gradientId] = useState(randomId);

  // Rebuilt when the array's identity changes, so a caller that passes a new array on each render
  // gains nothing here. The result is null if no point has a value, and then neither area nor line
  // is drawn.
  const price = useMemo(() => buildSparklinePaths(data, width, height), [data, width, height]);
  const indicator = useMemo(
    () => buildSparklinePaths(indicatorData, width, height),
    [indicatorData, width, height],
  );
  const fullHeight = height + (showTime ? TIME_ROOM : 0);
  const round = { fill: 'none', strokeLinejoin: 'round', strokeLinecap: 'round' } as const;
  const label = { y: height + 8, fontSize: 10, fill: 'var(--muted-foreground)' };
  return (
    <div ref={box} className={cn('w-full', className)}>
      <svg
        aria-hidden="true"
        className="block w-full overflow-visible"
        height={fullHeight}
        viewBox={`0 0 ${width} ${fullHeight}`}
        preserveAspectRatio="none"
      >
        <linearGradient id={gradientId} x1="0" y1="0" x2="0" y2="1">
          <stop offset="0%" stopColor={lineColor} stopOpacity={0.3} />
          <stop offset="100%" stopColor={lineColor} stopOpacity={0.05} />
        </linearGradient>
        {price && <path d={price.area} fill={`url(#${gradientId})`} />}
        {price && <path d={price.line} stroke={lineColor} strokeWidth={strokeWidth} {...round} />}
        {indicator && <path d={indicator.line} stroke={indicatorColor} strokeWidth={1} {...round} />}
        {showTime && (
          <>
            <text x={0} textAnchor="start" {...label}>
              {timeOf(data[0])}
            </text>
            <text x={width} textAnchor="end" {...label}>
              {timeOf(data.at(-1))}
            </text>
          </>
        )}
      </svg>
    </div>
  );
}
