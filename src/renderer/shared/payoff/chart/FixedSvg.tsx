/*
 * Draws pieces that keep their pixel size inside a drawing stretched by scaleX and scaleY. The
 * place is given in box units, while whatever is drawn inside counts in pixels, because the
 * inverse scale cancels the stretch.
 */
import type { ReactNode, SVGProps } from 'react';
import { type ChartTooltip, TOOLTIP_HEIGHT } from './chart-cursor';
import type { ChartBox } from './chart-frame';
import { CHART_COLORS } from './chart-theme';
import { FONT_SIZE } from './use-chart-box';

type Place = { box: ChartBox; x: number; y: number };

/** What keeps its size in pixels however the chart is stretched. */
export function FixedSvgGroup({ box, x, y, children }: Place & { children: ReactNode }) {
  // The scale applies to the children before the move, so x and y stay in box units. With scaleX
  // 2, a child at 10 lands 5 units right of x, which is 10 pixels on screen.
  return <g transform={`translate(${x} ${y}) scale(${1 / box.scaleX} ${1 / box.scaleY})`}>{children}</g>;
}

type TextProps = Omit<SVGProps<SVGTextElement>, 'x' | 'y'> & Place & { children: string };

/**
 * The props come last, so a caller's fontSize wins; a transform among them would replace the
 * placement.
 */
export function FixedSvgText({ box, x, y, children, ...props }: TextProps) {
  return (
    <text
      transform={`translate(${x} ${y}) scale(${1 / box.scaleX} ${1 / box.scaleY})`}
      fontSize={FONT_SIZE}
      {...props}
    >
      {children}
    </text>
  );
}

/**
 * In pixels from the tooltip's top edge, chosen within TOOLTIP_HEIGHT.
 */
const TOOLTIP_BASELINE = 12;

type TooltipProps = { box: ChartBox; tooltip: ChartTooltip; color: string };

export function FixedSvgTooltip({ box, tooltip: { text, width, x, y }, color }: TooltipProps) {
  return (
    <FixedSvgGroup box={box} x={x} y={y}>
      <rect
        width={width}
        height={TOOLTIP_HEIGHT}
        rx={2}
        fill={CHART_COLORS.tooltip}
        fillOpacity={0.98}
        stroke={CHART_COLORS.tooltipBorder}
        strokeOpacity={0.85}
      />
      <text
        x={width / 2}
        y={TOOLTIP_BASELINE}
        textAnchor="middle"
        fontSize={FONT_SIZE}
        fontWeight={500}
        fill={color}
      >
        {text}
      </text>
    </FixedSvgGroup>
  );
}
