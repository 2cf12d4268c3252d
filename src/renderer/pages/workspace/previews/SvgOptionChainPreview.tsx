import { IV, RULE, Tag } from './drawing';
import { Picture, type PictureProps } from './Picture';

const ASK = 'var(--preview-ask)';
const BID = 'var(--preview-bid)';

/** Prices and volatilities of the calls, then of the puts, each with the outer cell first. */
const ROWS = [
  {
    row: 0,
    strike: '872',
    call: ['32.36', '23.7', '31.90', '23.4'],
    put: ['17.16', '22.4', '16.82', '22.1'],
  },
  {
    row: 1,
    strike: '880',
    call: ['26.84', '23.1', '26.40', '22.8'],
    put: ['20.28', '22.2', '19.94', '21.9'],
  },
  {
    row: 3,
    strike: '888',
    call: ['21.92', '22.6', '21.50', '22.3'],
    put: ['24.30', '22.0', '23.88', '21.7'],
  },
  {
    row: 4,
    strike: '896',
    call: ['17.60', '22.3', '17.22', '22.0'],
    put: ['28.92', '21.9', '28.46', '21.6'],
  },
] as const;

const Cell = ({
  x,
  price,
  volatility,
  color,
}: {
  x: number;
  price: string;
  volatility: string;
  color: string;
}) => (
  <g textAnchor="middle">
    <rect
      x={x}
      y={1}
      width={30}
      height={14}
      rx={2}
      fill="var(--preview-tag-ink)"
      fillOpacity={0.05}
      stroke={RULE}
      strokeWidth={0.4}
      strokeOpacity={0.5}
    />
    <text x={x + 15} y={7.2} fontSize={5.6} fontWeight={600} fill={color}>
      {price}
    </text>
    <text x={x + 15} y={13} fontSize={4.4} fill={IV}>
      {volatility}
    </text>
  </g>
);

export const SvgOptionChainPreview = (props: PictureProps) => (
  <Picture {...props} fontSize={5}>
    {ROWS.map(({ row, strike, call, put }) => (
      <g key={strike} transform={`translate(0 ${row * 16})`}>
        <Cell x={1} price={call[0]} volatility={call[1]} color={ASK} />
        <Cell x={33} price={call[2]} volatility={call[3]} color={BID} />
        <text x={82} y={10.4} fontSize={6.6} fontWeight={600} textAnchor="middle" fill="currentColor">
          {strike}
        </text>
        <Cell x={101} price={put[2]} volatility={put[3]} color={BID} />
        <Cell x={133} price={put[0]} volatility={put[1]} color={ASK} />
      </g>
    ))}
    <path d="M0 40H164" stroke="var(--preview-chip)" strokeWidth={0.8} />
    <Tag x={1} y={40} width={42} text="买价 883.74" fill="var(--preview-bid-tag)" />
    <Tag x={65} y={40} width={34} text="沪金2609" fill="var(--preview-tag)" />
    <Tag x={121} y={40} width={42} text="卖价 884.94" fill="var(--preview-ask-tag)" />
  </Picture>
);
