/*
 * Paints the plot from back to front: the chance area with its markers, the zero line, the dashed
 * earlier curve, the value lines and the area fill. These share one group, moved to the plot's
 * corner and clipped, so their paths are in plot units. The marks follow outside that group
 * because their x already contains the frame's left margin. Gradients and clip path are looked up
 * by id, so ChartDefs has to be rendered with the same chartId and model.
 */
import { getPaintIds } from './ChartDefs';
import type { StrategyChartModel } from './chart-model';
import { CHART_COLORS, MARK_COLORS } from './chart-theme';

type LayerProps = { chartId: string; model: StrategyChartModel; greekColor?: string };

/** Above the plot's lower edge, the marks' lines begin below their names. */
const MARK_TOPS = { current: 8, target: 8, breakEven: 20 };

/**
 * With a greekColor the lines take that plain colour. ChartDefs then leaves out the line
 * gradients, so both must be given the same value.
 */
export function ChartCurvesLayer({ chartId, model, greekColor }: LayerProps) {
  const { frame, curves, marks } = model;
  // The marks add `top` themselves: with top 24 and height 200, the current price's line runs from
  // 32 to 224 and a break-even's from 44.
  const { left, top, width, height } = frame;
  const ids = getPaintIds(chartId);
  const { distribution } = curves;
  return (
    <>
      <g transform={`translate(${left} ${top})`} clipPath={`url(#${ids.plot})`} fill="none">
        {distribution && <path d={distribution.path} fill={`url(#${ids.chance})`} />}
        {distribution?.markers.map(({ at, chance }) => (
          <path
            key={at}
            d={`M${frame.xScale(at)},${height}V${distribution.getY(chance) - 3}`}
            stroke={CHART_COLORS.brand}
            strokeOpacity={0.8}
            strokeWidth={0.5}
          />
        ))}
        {/* Alone in the plot it would look like a strategy that is worth nothing. */}
        {model.isKnown && (
          <path d={`M0,${frame.zeroY + 0.5}H${width}`} stroke={CHART_COLORS.zeroLine} strokeWidth={0.5} />
        )}
        {curves.previousPath && (
          <path
            d={curves.previousPath}
            stroke={CHART_COLORS.muted}
            strokeWidth={1.5}
            strokeDasharray="2 2"
            opacity={0.6}
          />
        )}
        {curves.lines.map((line, index) => (
          <path
            // biome-ignore lint/suspicious/noArrayIndexKey: a line is its place
            key={index}
            d={line.path}
            stroke={greekColor ?? `url(#${ids.line(index)})`}
            strokeWidth={2}
            strokeLinecap="round"
            strokeDasharray={line.dashArray}
            opacity={line.opacity}
          />
        ))}
        <path d={curves.areaPath} fill={`url(#${ids.area})`} opacity={0.8} />
      </g>
      {marks.map(({ kind, x }) => (
        <path
          key={`${kind}-${x}`}
          d={`M${x},${top + MARK_TOPS[kind]}V${top + height}`}
          stroke={MARK_COLORS[kind]}
          strokeWidth={0.5}
          strokeDasharray={kind === 'current' ? undefined : '4 4'}
        />
      ))}
    </>
  );
}
