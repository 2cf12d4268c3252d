import { formatBnSignedOrDash } from '../records/gex-values';

interface Props {
  value: number | null;
  /** The place of a value. */
  xOf: (value: number) => number;
  top: number;
  height: number;
  color: string;
  /** The observed day is filled, the one that it is compared with is an outline. */
  isFilled: boolean;
  tip: string;
}

const LABEL_GAP = 5;

/** One value from the zero line on, with its figure beside it. A dash stands for what is not known. */
export function SignedBar({ value, xOf, top, height, color, isFilled, tip }: Props) {
  const zero = xOf(0);
  const end = value === null ? zero : xOf(value);
  const isRight = (value ?? 0) >= 0;
  return (
    <g>
      <title>{tip}</title>
      {value === null && (
        <text x={zero} y={top + height} textAnchor="middle" fill="var(--muted-foreground)">
          —
        </text>
      )}
      {value === 0 && (
        <rect x={zero - 1} y={top} width={2} height={height} fill={color} opacity={isFilled ? 1 : 0.5} />
      )}
      {value !== null && value !== 0 && (
        <rect
          x={Math.min(zero, end)}
          y={top}
          width={Math.abs(end - zero)}
          height={height}
          fill={isFilled ? color : 'transparent'}
          stroke={color}
        />
      )}
      {value !== null && (
        <text
          x={end + (isRight ? LABEL_GAP : -LABEL_GAP)}
          y={top + height / 2}
          textAnchor={isRight ? 'start' : 'end'}
          dominantBaseline="central"
          fontSize={11}
          fontWeight={isFilled ? 600 : 400}
          fill={color}
          stroke="var(--card)"
          strokeWidth={2}
          paintOrder="stroke"
        >
          {formatBnSignedOrDash(value)}
        </text>
      )}
    </g>
  );
}
