import { type ChartBox, type ChartFrame, PRICE_AXIS_NAME } from './chart-frame';
import { CHART_COLORS } from './chart-theme';
import { FixedSvgText } from './FixedSvg';

const line = { stroke: CHART_COLORS.axis, strokeOpacity: 0.3 };

/** The plot's edges and the figures along them. */
export function ChartAxes({ frame, box, named }: { frame: ChartFrame; box: ChartBox; named: boolean }) {
  const { left, top, width, height } = frame;
  const bottom = top + height;
  return (
    <g fill={CHART_COLORS.axis}>
      <path d={`M${left},${top}V${bottom}H${left + width}`} fill="none" {...line} />
      {frame.xTicks.map(({ value, place, text }) => (
        <g key={value}>
          <path d={`M${left + place + 0.5},${bottom}v6`} {...line} />
          <FixedSvgText
            box={box}
            x={left + place}
            y={bottom + 16 / box.scaleY}
            dy="0.35em"
            textAnchor="middle"
          >
            {text}
          </FixedSvgText>
        </g>
      ))}
      {frame.yTicks.map(({ value, place, text }) => (
        <g key={value}>
          <path d={`M${left - 6},${top + place + 0.5}h6`} {...line} />
          <FixedSvgText box={box} x={left - 10} y={top + place} dy="0.35em" textAnchor="end">
            {text}
          </FixedSvgText>
        </g>
      ))}
      {named && (
        <FixedSvgText box={box} x={0} y={bottom + 16 / box.scaleY} dy="0.35em">
          {PRICE_AXIS_NAME}
        </FixedSvgText>
      )}
    </g>
  );
}
