import { Picture, type PictureProps } from './Picture';

type Cell = string | readonly [text: string, color: string];

export interface PictureColumn {
  /** The left edge, the middle or the right edge, by its alignment. */
  readonly x: number;
  readonly align: 'start' | 'middle' | 'end';
}

interface Props extends PictureProps {
  /** The first column begins at the left edge. */
  columns: readonly PictureColumn[];
  rows: readonly (readonly [name: string, ...cells: Cell[]])[];
  fontSize?: PictureProps['fontSize'];
  rule?: string;
}

const ROW_HEIGHT = 20;
const RULES = [1, 2, 3].map((row) => row * ROW_HEIGHT);

/** A small table without a head. */
export const TablePicture = ({
  columns,
  rows,
  fontSize = 7.5,
  rule = 'var(--preview-rule)',
  ...props
}: Props) => (
  <Picture {...props}>
    {RULES.map((y) => (
      <path key={y} d={`M0 ${y}H164`} stroke={rule} strokeWidth={0.5} strokeOpacity={0.35} />
    ))}
    {rows.map(([name, ...cells], row) => (
      <g
        key={name}
        fontSize={fontSize}
        fill="currentColor"
        transform={`translate(0 ${row * ROW_HEIGHT + 12.6})`}
      >
        <text x={4} fontWeight={600}>
          {name}
        </text>
        {columns.map(({ x, align }, column) => {
          const cell = cells[column] ?? '';
          const [text, color] = typeof cell === 'string' ? [cell, colorOf(cell)] : cell;
          return (
            <text key={x} x={x} textAnchor={align} fill={color}>
              {text}
            </text>
          );
        })}
      </g>
    ))}
  </Picture>
);

/** Signed figures and directions have the colours of the market. */
function colorOf(text: string): string | undefined {
  if (/^(\+|买)/.test(text)) return 'var(--preview-gain)';
  if (/^(-|卖)/.test(text)) return 'var(--preview-loss)';
  return undefined;
}
