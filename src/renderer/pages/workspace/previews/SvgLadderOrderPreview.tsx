import { GAIN, LOSS, PRICE, RULE } from './drawing';
import { Picture, type PictureProps } from './Picture';

/** Volumes waiting to be sold above the last price, and to be bought below it. */
const LEVELS = [
  { price: '5176', asked: 42 },
  { price: '5175', asked: 68 },
  { price: '5174', asked: 27 },
  { price: '5173', bid: 35 },
  { price: '5172', bid: 81 },
  { price: '5171', bid: 54 },
];
const ROW_HEIGHT = 80 / LEVELS.length;

/** A click on a price level sends an order at it; the middle rows are the best prices. */
export const SvgLadderOrderPreview = (props: PictureProps) => (
  <Picture {...props} fontSize={6.6}>
    {LEVELS.map(({ price, asked = 0, bid = 0 }, row) => (
      <g key={price} transform={`translate(0 ${row * ROW_HEIGHT})`}>
        {row > 0 && <path d="M0 0H164" stroke={RULE} strokeWidth={0.4} strokeOpacity={0.35} />}
        <rect
          x={58 - bid * 0.55}
          y={1.5}
          width={bid * 0.55}
          height={ROW_HEIGHT - 3}
          rx={1}
          fill={LOSS}
          fillOpacity={0.3}
        />
        <rect
          x={106}
          y={1.5}
          width={asked * 0.55}
          height={ROW_HEIGHT - 3}
          rx={1}
          fill={GAIN}
          fillOpacity={0.3}
        />
        <text x={82} y={9} textAnchor="middle" fontWeight={600} fill="currentColor">
          {price}
        </text>
        <text x={55} y={9} textAnchor="end" fill={LOSS}>
          {bid || ''}
        </text>
        <text x={109} y={9} fill={GAIN}>
          {asked || ''}
        </text>
      </g>
    ))}
    <rect
      x={62}
      y={2 * ROW_HEIGHT + 0.5}
      width={40}
      height={ROW_HEIGHT - 1}
      rx={1.5}
      stroke={PRICE}
      strokeWidth={0.8}
    />
  </Picture>
);
