import { useId } from 'react';
import { GAIN, IV, Labels, LOSS, lineThrough, type Points, PRICE } from './drawing';
import { Picture, type PictureProps } from './Picture';

/** From the far red of high volatility to the blue of low one. */
const SCALE = [GAIN, 'var(--preview-pending)', LOSS, PRICE, 'var(--preview-partial)'];

/** A place on the floor, both shares from 0 to 1: along the strikes, and away from the viewer. */
const onFloor = (strike: number, term: number): readonly [number, number] => [
  round(24 + strike * 84 + term * 32),
  round(58 + strike * 12 - term * 20),
];

const smileAt = (strike: number, term: number) =>
  12 + 20 * (strike - 0.55) ** 2 * (2.4 - term) + 6 * (1 - term);

function onSurface(strike: number, term: number): readonly [number, number] {
  const [x, y] = onFloor(strike, term);
  return [x, round(y - smileAt(strike, term))];
}

const round = (value: number) => Math.round(value * 10) / 10;

const STEPS = Array.from({ length: 9 }, (_, step) => step / 8);
const TERMS = [0, 0.25, 0.5, 0.75, 1];

type Place = typeof onFloor;
const alongStrikes = (place: Place, term: number): Points => STEPS.map((strike) => place(strike, term));
const alongTerms = (place: Place, strike: number): Points => TERMS.map((term) => place(strike, term));
const outline = (place: Place) =>
  `${lineThrough([
    ...alongStrikes(place, 0),
    ...alongTerms(place, 1),
    ...alongStrikes(place, 1).toReversed(),
    ...alongTerms(place, 0).toReversed(),
  ])}Z`;
const mesh = (place: Place) =>
  [...TERMS.map((term) => alongStrikes(place, term)), ...STEPS.map((strike) => alongTerms(place, strike))]
    .map(lineThrough)
    .join('');

const BARS = [0.1, 0.26, 0.42, 0.58, 0.74, 0.9].map((strike, index) => ({
  place: onFloor(strike, 0.12),
  call: 4 + index * 1.2,
  put: 9 - index * 1.1,
}));

const Stops = () =>
  SCALE.map((color, index) => <stop key={color} offset={index / (SCALE.length - 1)} stopColor={color} />);

export function SvgVolatilityAnalysisPreview(props: PictureProps) {
  const id = useId();
  return (
    <Picture {...props} fontSize={4.2}>
      <defs>
        <linearGradient id={`${id}surface`} x1={0} y1={0} x2={0} y2={1}>
          <Stops />
        </linearGradient>
      </defs>
      <path
        d={outline(onFloor)}
        fill="var(--preview-tag)"
        fillOpacity={0.25}
        stroke="currentColor"
        strokeWidth={0.4}
      />
      <path d={mesh(onFloor)} stroke="var(--preview-rule)" strokeWidth={0.3} strokeOpacity={0.6} />
      {BARS.map(({ place: [x, y], call, put }) => (
        <g key={x} strokeWidth={1}>
          <path d={`M${x} ${y}v${-call}`} stroke={GAIN} />
          <path d={`M${x + 1.6} ${y}v${-put}`} stroke={LOSS} />
        </g>
      ))}
      <path d={outline(onSurface)} fill={`url(#${id}surface)`} fillOpacity={0.85} />
      <path d={mesh(onSurface)} stroke="var(--preview-tag-ink)" strokeWidth={0.3} strokeOpacity={0.5} />
      <path d="M24 58V46" stroke={PRICE} strokeWidth={0.8} />
      <path d="M20 58V12" stroke={IV} strokeWidth={0.8} />
      <g fill={IV}>
        <Labels labels={['33%', '30%', '26%', '22%']} x={18} y={20} dy={11} anchor="end" />
        <text x={14} y={10}>
          隐波
        </text>
      </g>
      <text x={4} y={64} fill={PRICE}>
        持仓量
      </text>
      <g fill="currentColor" fillOpacity={0.63}>
        <Labels labels={['1288', '1136', '984', '832', '680']} x={26} y={66} dx={19} dy={2.7} />
        <text x={58} y={78.5}>
          行权价
        </text>
        <Labels labels={['28天', '57天', '119天']} x={113} y={70} dx={12} dy={-8} anchor="start" />
        <text x={136} y={70}>
          期限
        </text>
      </g>
      <rect x={156} y={14} width={4} height={46} rx={1} fill={`url(#${id}surface)`} />
    </Picture>
  );
}
