import type { ChartCurve } from './chart-curves';
import type { StrategyChartModel } from './chart-model';
import { CHART_COLORS } from './chart-theme';

/** Share of a line's height within which it turns from loss to profit. */
const CROSSING = 0.05;

export const getPaintIds = (chartId: string) => ({
  plot: `payoff-plot-${chartId}`,
  area: `payoff-area-${chartId}`,
  chance: `payoff-chance-${chartId}`,
  line: (index: number) => `payoff-line-${index}-${chartId}`,
});

type ChartDefsProps = { chartId: string; model: StrategyChartModel; greekColor?: string };

/**
 * All gradients lie in the plot's own units, so that profit and loss part exactly at zero, wherever a line begins and
 * ends. Fading by the colours alone spares the masks, which take long to draw.
 */
export function ChartDefs({ chartId, model, greekColor }: ChartDefsProps) {
  const { frame, curves } = model;
  const ids = getPaintIds(chartId);
  const zero = frame.yScale(0);
  return (
    <defs>
      <clipPath id={ids.plot}>
        <rect width={frame.width} height={frame.height} />
      </clipPath>
      <AreaGradient id={ids.area} zero={zero} height={frame.height} color={greekColor} />
      {!greekColor &&
        curves.lines.map((line, index) => (
          <LineGradient
            // biome-ignore lint/suspicious/noArrayIndexKey: a line is its place
            key={index}
            id={ids.line(index)}
            zero={zero}
            line={line}
          />
        ))}
      {curves.distribution && (
        <linearGradient
          id={ids.chance}
          gradientUnits="userSpaceOnUse"
          x1={frame.xScale(curves.distribution.outlook.price) - frame.width}
          x2={frame.xScale(curves.distribution.outlook.price) + frame.width}
          y1={0}
          y2={0}
        >
          <stop offset={0} stopColor={CHART_COLORS.brand} stopOpacity={0.03} />
          <stop offset={0.5} stopColor={CHART_COLORS.brand} stopOpacity={0.25} />
          <stop offset={1} stopColor={CHART_COLORS.brand} stopOpacity={0.03} />
        </linearGradient>
      )}
    </defs>
  );
}

/** Strongest at the plot's edges, nothing at the zero line. */
function AreaGradient({
  id,
  zero,
  height,
  color,
}: {
  id: string;
  zero: number;
  height: number;
  color?: string;
}) {
  const start = Math.min(0, zero);
  const end = Math.max(height, zero);
  const at = (y: number) => (y - start) / (end - start);
  const { up, down } = CHART_COLORS;
  return (
    <linearGradient id={id} gradientUnits="userSpaceOnUse" x1={0} x2={0} y1={start} y2={end}>
      {zero > 0 && <stop offset={0} stopColor={color ?? up} />}
      {zero > 0 && <stop offset={at(zero)} stopColor={color ?? up} stopOpacity={0} />}
      {zero < height && <stop offset={at(zero)} stopColor={color ?? down} stopOpacity={0} />}
      {zero < height && <stop offset={1} stopColor={color ?? down} />}
    </linearGradient>
  );
}

function LineGradient({ id, zero, line }: { id: string; zero: number; line: ChartCurve }) {
  const reach = Math.max(1, line.height * CROSSING);
  return (
    <linearGradient id={id} gradientUnits="userSpaceOnUse" x1={0} x2={0} y1={zero - reach} y2={zero + reach}>
      <stop offset={0} stopColor={CHART_COLORS.up} />
      <stop offset={0.5} stopColor={CHART_COLORS.zeroCross} stopOpacity={0.5} />
      <stop offset={1} stopColor={CHART_COLORS.down} />
    </linearGradient>
  );
}
