import { GAIN, IV, LOSS, lineThrough, type Points, RULE } from './drawing';
import { Picture, type PictureProps } from './Picture';
import { Smile } from './Smile';

const MONTHS = [
  { month: '2608', x: 66, y: 1 },
  { month: '2609', x: 115, y: 1 },
  { month: '2610', x: 66, y: 41 },
  { month: '2612', x: 115, y: 41 },
];

const SMILE: Points = [
  [5, 14],
  [14, 21],
  [23, 25],
  [32, 22],
  [43, 11],
];
const COMPARED: Points = SMILE.map(([x, y]) => [x, y - 2]);
const PUTS: Points = [
  [6, 4],
  [13, 7],
  [20, 5],
];
const CALLS: Points = [
  [25, 8],
  [32, 6],
  [39, 3],
];

const TABLE = [
  { name: '指标', figures: ['2609', '2610', '2611'], colors: [] },
  { name: '现值', figures: ['13.69', '15.11', '15.85'], colors: [] },
  { name: '日差', figures: ['-0.05', '0.08', '-0.06'], colors: [LOSS, GAIN, LOSS] },
];

const TERMS: Points = [
  [8, 66],
  [24, 53],
  [40, 50],
  [56, 49],
];
const BARS = [6, 9, 5, 8, 4, 7, 5, 6, 3, 5];

const Chip = ({ x, width, text, chosen }: { x: number; width: number; text: string; chosen?: boolean }) => (
  <g>
    <rect
      x={x}
      y={4}
      width={width}
      height={6}
      rx={1.5}
      fill={chosen ? 'var(--preview-chip)' : RULE}
      fillOpacity={chosen ? 1 : 0.2}
    />
    <text
      x={x + width / 2}
      y={8.5}
      textAnchor="middle"
      fill={chosen ? 'var(--preview-chip-ink)' : 'currentColor'}
    >
      {text}
    </text>
  </g>
);

export const SvgVolatility2DGridPreview = (props: PictureProps) => (
  <Picture {...props} fontSize={4}>
    <rect
      x={1}
      y={1}
      width={62}
      height={78}
      rx={2}
      stroke="currentColor"
      strokeWidth={0.5}
      strokeOpacity={0.3}
    />
    <Chip x={4} width={13} text="期货" />
    <Chip x={19} width={22} text="平值隐波" chosen />
    <Chip x={43} width={13} text="偏度" />
    {TABLE.map(({ name, figures, colors }, row) => (
      <g key={name} transform={`translate(0 ${17.5 + row * 7})`} fill="currentColor">
        <text x={4} fillOpacity={0.7}>
          {name}
        </text>
        {figures.map((figure, column) => (
          <text key={figure} x={29 + column * 15.5} textAnchor="end" fill={colors[column]}>
            {figure}
          </text>
        ))}
      </g>
    ))}
    <path d="M4 36H60M4 75H60" stroke={RULE} strokeWidth={0.4} strokeOpacity={0.5} />
    {BARS.map((height, index) => {
      const x = 6 + index * 5.4;
      return (
        <rect
          key={x}
          x={x}
          y={75 - height}
          width={1.4}
          height={height}
          fill={index % 2 === 0 ? 'var(--preview-chip)' : GAIN}
        />
      );
    })}
    <path
      d={lineThrough(TERMS.map(([x, y]) => [x, y - 5]))}
      stroke="currentColor"
      strokeOpacity={0.38}
      strokeWidth={0.5}
      strokeDasharray="1.6 1.2"
    />
    <path d={lineThrough(TERMS)} stroke={IV} strokeWidth={0.8} />
    {TERMS.map(([x, y]) => (
      <circle key={x} cx={x} cy={y} r={1.2} fill={IV} stroke="currentColor" strokeWidth={0.4} />
    ))}
    {MONTHS.map(({ month, x, y }) => (
      <g key={month} transform={`translate(${x} ${y})`}>
        <rect width={48} height={38} rx={2} stroke="currentColor" strokeWidth={0.5} strokeOpacity={0.3} />
        <text x={3} y={6} fill="currentColor" fontWeight={600}>
          {month}
        </text>
        <path d="M3 35H45" stroke={RULE} strokeWidth={0.4} strokeOpacity={0.7} />
        <Smile
          current={SMILE}
          compared={COMPARED}
          puts={PUTS}
          calls={CALLS}
          baseLine={35}
          barWidth={2.6}
          prices={[23, 25.5]}
          top={9}
          dot={0.9}
        />
      </g>
    ))}
  </Picture>
);
