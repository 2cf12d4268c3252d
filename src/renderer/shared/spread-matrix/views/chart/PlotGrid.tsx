import { spreadNumber } from '../../rules/spread-texts';
import { gridSteps, type Plot, type Range, scaleY } from './plot';

interface Props {
  plot: Plot;
  /** Of the values. */
  range: Range;
  /** What stands below the plot. */
  marks: readonly { x: number; text: string }[];
}

/** Levels with their values, what stands below them, and the line at which both legs cost the same. */
export function PlotGrid({ plot, range, marks }: Props) {
  const { left, right, height, textSize } = plot;
  const y = scaleY(plot, range);
  const span = range.high - range.low;
  const digits = span < 10 ? 3 : span < 100 ? 1 : 0;
  return (
    <g fontSize={textSize} className="fill-muted-foreground">
      {gridSteps(range).map((value) => (
        <g key={value}>
          <line x1={left} x2={right} y1={y(value)} y2={y(value)} className="stroke-border" />
          <text x={left - 10} y={y(value) + textSize * 0.36} textAnchor="end">
            {spreadNumber(value, digits)}
          </text>
        </g>
      ))}
      {marks.map(({ x, text }) => (
        <text key={x} x={x} y={height - 16} textAnchor="middle">
          {text}
        </text>
      ))}
      {range.low <= 0 && range.high >= 0 && (
        <line
          x1={left}
          x2={right}
          y1={y(0)}
          y2={y(0)}
          strokeDasharray="3 4"
          className="stroke-muted-foreground"
        />
      )}
    </g>
  );
}
