/*
 * Draws the sharp parts of the field as an SVG above the coloured surface: product names, lines
 * between exchanges, month marks and the crosshair on the focused month. It works out positions
 * from the same rows, row height, day range and margins that LiquidField uses, so marks and
 * pointer hits agree. It keeps no state and takes no input.
 */
import type { TimeValuePoint } from '@/http/time-value/time-value-contract';
import { cn } from '@/ui/cn';
import { FIELD_LEFT, FIELD_RIGHT } from './field-layout';
import { type DayRange, type FieldRow, logX } from './field-model';

interface Props {
  rows: readonly FieldRow[];
  rowHeight: number;
  range: DayRange;
  width: number;
  /**
   * Governs the dots of months with a value; crosses for missing values are drawn either way.
   */
  showPoints: boolean;
  focus: TimeValuePoint | undefined;
}

/** Names, months and the one that is looked at, over the colours. */
export function FieldOverlay({ rows, rowHeight, range, width, showPoints, focus }: Props) {
  const height = rows.length * rowHeight;
  const plotWidth = width - FIELD_LEFT - FIELD_RIGHT;
  // logX gives the place as a share of the plot, which is scaled and moved past the left margin: a
  // share of 0.5 lands midway between the margins.
  const xOf = (days: number) => FIELD_LEFT + logX(days, range) * plotWidth;
  // -1 without a focus or when its product is not among the rows; the crosshair is left out then.
  const focusRow = rows.findIndex(({ symbol }) => symbol === focus?.symbol);
  // Row 2 at a height of 20 has its middle at 50.
  const middleOf = (row: number) => (row + 0.5) * rowHeight;

  // Hidden from screen readers because the slider in LiquidField already speaks the focused month.
  // A separating line appears wherever a row's exchange differs from the row above, so it marks
  // whole groups just as long as rows come sorted by exchange.
  return (
    <svg
      aria-hidden="true"
      width={width}
      height={height}
      className="pointer-events-none absolute inset-0 fill-none text-xs"
    >
      {rows.map((row, at) => (
        <g key={row.symbol}>
          {at > 0 && rows[at - 1]!.exchange !== row.exchange && (
            <line
              x1={8}
              x2={width - FIELD_RIGHT}
              y1={at * rowHeight}
              y2={at * rowHeight}
              className="stroke-border"
            />
          )}
          <text
            x={FIELD_LEFT - 12}
            y={middleOf(at)}
            textAnchor="end"
            dominantBaseline="central"
            className={cn(at === focusRow ? 'fill-foreground font-semibold' : 'fill-muted-foreground')}
          >
            {row.name}
          </text>
          {row.points.map(({ series, x, value }) => {
            // Without known days left a month has no place on the axis.
            if (x === null) return null;
            const [left, middle] = [xOf(x), middleOf(at)];
            // No value is not the same as zero, so it gets a cross. Around (100, 50) the path runs
            // from 98,48 to 102,52, then jumps to 102,48 and ends at 98,52.
            if (value === null) {
              return (
                <path
                  key={series}
                  d={`M${left - 2} ${middle - 2}l4 4m0 -4l-4 4`}
                  className="stroke-muted-foreground"
                />
              );
            }
            // With the dots switched off, the focused month still keeps its own.
            if (!showPoints && series !== focus?.series) return null;
            return <circle key={series} cx={left} cy={middle} r={1.6} className="fill-foreground" />;
          })}
        </g>
      ))}
      {focus && focus.x !== null && focusRow >= 0 && (
        <g className="stroke-foreground">
          <path
            d={`M${FIELD_LEFT} ${middleOf(focusRow)}h${plotWidth}M${xOf(focus.x)} 0v${height}`}
            strokeDasharray="3 3"
            opacity={0.6}
          />
          <circle cx={xOf(focus.x)} cy={middleOf(focusRow)} r={6} strokeWidth={1.5} />
          <circle cx={xOf(focus.x)} cy={middleOf(focusRow)} r={2} className="fill-foreground stroke-none" />
        </g>
      )}
    </svg>
  );
}
