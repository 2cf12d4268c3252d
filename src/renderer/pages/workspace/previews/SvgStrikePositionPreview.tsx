import { GAIN, LOSS } from './drawing';
import { Picture, type PictureProps } from './Picture';

/** Heights above and below the zero line; the first colour stands above it. */
const COLUMNS = [
  { x: 38, above: 34, below: 22, colors: [LOSS, GAIN] },
  { x: 104, above: 46, below: 30, colors: [LOSS, GAIN] },
  { x: 170, above: 40, below: 38, colors: [GAIN, LOSS] },
  { x: 236, above: 26, below: 18, colors: [LOSS, GAIN] },
];
const ZERO = 90;

export const SvgStrikePositionPreview = (props: PictureProps) => (
  <Picture {...props} viewBox="0 8 320 156">
    <path d="M12 36H308M12 144H308" stroke="currentColor" strokeOpacity={0.18} />
    {COLUMNS.map(({ x, above, below, colors }) => (
      <g key={x}>
        <rect x={x} y={ZERO - above} width={42} height={above} fill={colors[0]} />
        <rect x={x} y={ZERO} width={42} height={below} fill={colors[1]} />
      </g>
    ))}
    <path d={`M12 ${ZERO}H308`} stroke="currentColor" strokeOpacity={0.5} strokeWidth={1.5} />
    <circle cx={284} cy={22} r={4} fill={LOSS} />
    <circle cx={300} cy={22} r={4} fill={GAIN} />
  </Picture>
);
