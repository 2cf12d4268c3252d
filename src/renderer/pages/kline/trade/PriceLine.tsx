import { cn } from '@/ui/cn';

interface LineProps {
  left: number;
  right: number;
  y: number;
  stroke: string;
  opacity: number;
}

/** Dashed, from edge to edge of the candles; drawn within an SVG. */
export const PriceLine = ({ left, right, y, stroke, opacity }: LineProps) => (
  <line
    x1={left}
    x2={right}
    y1={y}
    y2={y}
    stroke={stroke}
    opacity={opacity}
    strokeDasharray="3 4"
    shapeRendering="crispEdges"
  />
);

interface TagProps {
  /** Where the candles end and the axis begins. */
  left: number;
  y: number;
  /** As it is traded. */
  price: string;
  className: string;
}

/** A price on its axis. As wide as that, so that no other price shows beside it. */
export const PriceTag = ({ left, y, price, className }: TagProps) => (
  <span
    style={{ left, top: y }}
    className={cn(
      'absolute right-0.5 -translate-y-1/2 rounded-xs px-1 text-xs font-semibold text-on-fill tabular-nums',
      className,
    )}
  >
    {price}
  </span>
);
