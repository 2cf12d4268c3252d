/*
 * Draws a small line chart in an SVG whose coordinates are fixed at 232 by 132 and scale with the
 * panel. Two scales turn values into places in the plot, the points become one path text that
 * serves both the line and the area under it, and the highlighted point lies on top with dashed
 * lines to both axes. Its labels have the right of way: a label at the end of an axis is left out
 * when the point comes near it.
 */
import { useId } from 'react';
import { clamp, formatNumber } from '@/shared-core/format/numbers';
import { cn } from '@/ui/cn';
import type { SlicePoint } from './model/surface-slices';

interface SlicePanelProps {
  title: string;
  points: readonly SlicePoint[];
  xMin: number;
  xMax: number;
  yMin: number;
  yMax: number;
  /**
   * This and highlightY may lie outside the ranges: the mark then stays at the edge, while its
   * labels give the real values.
   */
  highlightX: number;
  highlightY: number;
  lineColor: string;
  /** Place and look of the box. */
  panelClassName: string;
  xFormatter: (x: number) => string;
}

const [WIDTH, HEIGHT] = [232, 132];
/**
 * The rectangle, axes and labels below repeat these bounds as plain numbers, so both have to
 * change together.
 */
const PLOT = { left: 40, right: 222, top: 10, bottom: 110 };
/**
 * Keeps the scales from dividing by zero. If xMin equals xMax, that value lands on the left edge;
 * in the same case for y, on the bottom.
 */
const LEAST_SPAN = 1e-6;
/**
 * Cut the plot, 100 high from 10 to 110, into four equal bands.
 */
const GRID_LINES = [35, 60, 85];
const TEXT = { fontSize: 10 } as const;

const percent = (volatility: number) => `${formatNumber(volatility, 1)}%`;

/** One curve of the surface, with the hovered point on it. */
export function SlicePanel(props: SlicePanelProps) {
  const { points, xMin, xMax, yMin, yMax, highlightX, highlightY, lineColor, xFormatter } = props;
  // Ids hold for the whole page, and several panels can be on it at once. Each needs its own, or
  // one panel would take the gradients of another.
  const id = useId();
  const [ground, area, stroke, glow] = ['ground', 'area', 'stroke', 'glow'].map((name) => `${id}${name}`);
  // From 2800 to 3000, the value 2900 gives 40 + 0.5 * 182 = 131.
  const x = (value: number) =>
    PLOT.left + ((value - xMin) / Math.max(xMax - xMin, LEAST_SPAN)) * (PLOT.right - PLOT.left);
  // Turned over, because y grows downwards in SVG: from 10 to 30, the value 30 lands at 10, the
  // top, and 10 at 110, the bottom.
  const y = (value: number) =>
    PLOT.top + (1 - (value - yMin) / Math.max(yMax - yMin, LEAST_SPAN)) * (PLOT.bottom - PLOT.top);
  // Has no M in front, so the line can begin with it while the area first comes up from the base.
  // Two points may give 40.00,110.00L222.00,10.00.
  const curve = points.map((point) => `${x(point.x).toFixed(2)},${y(point.y).toFixed(2)}`).join('L');
  // Both are undefined for an empty list; line and area are then left out, but the axes and the
  // mark are still drawn.
  const [first, last] = [points[0], points.at(-1)];
  // The labels go by this place. At an x of 80, for example, the one for xMin is missing, as it
  // needs more than 90.
  const marked = {
    x: clamp(x(highlightX), PLOT.left, PLOT.right),
    y: clamp(y(highlightY), PLOT.top, PLOT.bottom),
  };

  return (
    <figure className={cn('pointer-events-none rounded-md border bg-popover/85 p-2', props.panelClassName)}>
      <figcaption className="flex items-baseline justify-between gap-2 text-2xs">
        <span className="min-w-0 truncate text-muted-foreground">{props.title}</span>
        <span className="shrink-0 font-semibold" style={{ color: lineColor }}>
          IV {percent(highlightY)}
        </span>
      </figcaption>
      <svg viewBox={`0 0 ${WIDTH} ${HEIGHT}`} className="block w-full" aria-hidden="true">
        <defs>
          <Fade id={ground} color="var(--popover)" from={0.18} to={0.04} />
          <Fade id={area} color={lineColor} from={0.02} to={0.14} />
          <Fade id={stroke} color={lineColor} from={1} to={0.72} />
          <filter id={glow} x="-50%" y="-50%" width="200%" height="200%">
            <feDropShadow dx={0} dy={0} stdDeviation={1.1} floodColor={lineColor} floodOpacity={0.15} />
          </filter>
        </defs>
        <rect x={40} y={10} width={182} height={100} rx={4} fill={`url(#${ground})`} />
        <path d="M40,10V110H222" fill="none" stroke="var(--border)" strokeOpacity={0.6} strokeWidth={0.8} />
        <path
          d={GRID_LINES.map((at) => `M40,${at}H222`).join('')}
          stroke="var(--border)"
          strokeOpacity={0.22}
          strokeWidth={0.8}
        />
        {first && last && (
          <>
            <path d={`M${x(first.x)},110L${curve}L${x(last.x)},110Z`} fill={`url(#${area})`} />
            <path
              d={`M${curve}`}
              fill="none"
              stroke={`url(#${stroke})`}
              strokeWidth={2}
              strokeLinejoin="round"
              filter={`url(#${glow})`}
            />
          </>
        )}
        <path
          d={`M${marked.x},${marked.y}V110M40,${marked.y}H${marked.x}`}
          stroke={lineColor}
          strokeOpacity={0.42}
          strokeDasharray="2 3"
        />
        <circle cx={marked.x} cy={marked.y} r={3.2} fill={lineColor} />
        <circle cx={marked.x} cy={marked.y} r={4.8} fill="none" stroke={lineColor} strokeOpacity={0.2} />
        {/* A label of the axis gives way to that of the point. */}
        <g {...TEXT} fill="var(--muted-foreground)">
          {marked.x > 90 && (
            <text x={40} y={124}>
              {xFormatter(xMin)}
            </text>
          )}
          {marked.x < 172 && (
            <text x={222} y={124} textAnchor="end">
              {xFormatter(xMax)}
            </text>
          )}
          {marked.y > 30 && (
            <text x={36} y={20} textAnchor="end">
              {percent(yMax)}
            </text>
          )}
          {marked.y < 96 && (
            <text x={36} y={110} textAnchor="end">
              {percent(yMin)}
            </text>
          )}
        </g>
        <g {...TEXT} fontWeight={600}>
          <text x={clamp(marked.x, 44, 218)} y={124} textAnchor="middle" fill="var(--popover-foreground)">
            {xFormatter(highlightX)}
          </text>
          <text x={36} y={clamp(marked.y, 20, 106)} textAnchor="end" fill={lineColor}>
            {percent(highlightY)}
          </text>
        </g>
      </svg>
    </figure>
  );
}

interface FadeProps {
  id: string | undefined;
  color: string;
  from: number;
  to: number;
}

/**
 * Runs from top to bottom of the shape that uses it, since the coordinates of a gradient are by
 * default relative to that shape's bounding box.
 */
const Fade = ({ id, color, from, to }: FadeProps) => (
  <linearGradient id={id} x1="0" y1="0" x2="0" y2="1">
    <stop offset="0" stopColor={color} stopOpacity={from} />
    <stop offset="1" stopColor={color} stopOpacity={to} />
  </linearGradient>
);
