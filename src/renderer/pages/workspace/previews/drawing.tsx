export const GAIN = 'var(--preview-gain)';
export const LOSS = 'var(--preview-loss)';
export const IV = 'var(--preview-iv)';
export const RULE = 'var(--preview-rule)';
export const PRICE = 'var(--preview-price)';

export type Points = readonly (readonly [x: number, y: number])[];

export const lineThrough = (points: Points): string => `M${points.map((point) => point.join(' ')).join('L')}`;

interface CandlesProps {
  /** The closing heights from left to right; each candle opens where the last one closed. */
  closes: readonly number[];
  left: number;
  step: number;
}

/** Rising where the next height is nearer to the top. */
export const Candles = ({ closes, left, step }: CandlesProps) =>
  closes.slice(1).map((close, index) => {
    const open = closes[index]!;
    const x = left + index * step;
    const top = Math.min(open, close);
    const height = Math.max(Math.abs(open - close), 0.6);
    const wick = 1.2 + ((index * 7) % 5) * 0.5;
    return (
      <g key={x} fill={close < open ? GAIN : LOSS}>
        <rect x={x - step * 0.34} y={top} width={step * 0.68} height={height} />
        <rect x={x - 0.25} y={top - wick} width={0.5} height={height + 2 * wick} />
      </g>
    );
  });

interface LabelsProps {
  labels: readonly string[];
  /** The place of the first one, and the way to the next. */
  x: number;
  y: number;
  dx?: number;
  dy?: number;
  anchor?: 'start' | 'middle' | 'end';
}

/** The figures of an axis. */
export const Labels = ({ labels, x, y, dx = 0, dy = 0, anchor = 'middle' }: LabelsProps) =>
  labels.map((label, index) => (
    <text key={label} x={x + index * dx} y={y + index * dy} textAnchor={anchor}>
      {label}
    </text>
  ));

interface TagProps {
  x: number;
  y: number;
  width: number;
  text: string;
  fill: string;
}

/** A filled label, placed by the left end of its middle line. */
export const Tag = ({ x, y, width, text, fill }: TagProps) => (
  <g fontWeight={600}>
    <rect x={x} y={y - 3.5} width={width} height={7} rx={1} fill={fill} />
    <text x={x + width / 2} y={y + 1.8} textAnchor="middle" fill="var(--preview-tag-ink)">
      {text}
    </text>
  </g>
);
