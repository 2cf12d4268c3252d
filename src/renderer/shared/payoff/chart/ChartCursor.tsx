import type { ChartCursorState } from './chart-cursor';
import type { ChartBox, ChartFrame } from './chart-frame';
import { CHART_COLORS, MARK_COLORS, TEXT_HALO } from './chart-theme';
import { FixedSvgGroup, FixedSvgTooltip } from './FixedSvg';
import { FONT_SIZE } from './use-chart-box';

type ChartCursorProps = { cursor: ChartCursorState; frame: ChartFrame; box: ChartBox };

/** What the strategy is worth under the pointer, and how likely the price ends on either side of it. */
export function ChartCursor({ cursor, frame, box }: ChartCursorProps) {
  const { x, valueY, price, value, chances } = cursor;
  return (
    <>
      <path d={`M${x},${frame.top}v${frame.height}`} stroke={CHART_COLORS.muted} strokeWidth={2} />
      <FixedSvgTooltip box={box} tooltip={price} color={MARK_COLORS.breakEven} />
      {chances && (
        <FixedSvgGroup box={box} x={x} y={chances.y}>
          <g fontSize={FONT_SIZE} fill={CHART_COLORS.muted} {...TEXT_HALO}>
            <text x={-3} y={4} textAnchor="end">
              {chances.below}
            </text>
            <text x={3} y={4}>
              {chances.above}
            </text>
          </g>
          <path
            d={`M${-chances.belowWidth},0l5,-4v8ZM${chances.aboveWidth},0l-5,-4v8Z`}
            fill={CHART_COLORS.brand}
          />
        </FixedSvgGroup>
      )}
      {valueY !== undefined && (
        <circle
          cx={x}
          cy={valueY}
          r={4}
          fill={CHART_COLORS.brand}
          stroke={CHART_COLORS.surface}
          strokeWidth={2}
        />
      )}
      <FixedSvgTooltip box={box} tooltip={value} color={CHART_COLORS.tooltipText} />
    </>
  );
}
