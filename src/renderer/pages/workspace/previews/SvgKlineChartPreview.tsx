import { useId } from 'react';
import { Candles, GAIN, IV, Labels, lineThrough, RULE, Tag } from './drawing';
import { Picture, type PictureProps } from './Picture';

const CLOSES = [
  30, 27, 29, 26, 28, 25, 27, 30, 28, 33, 37, 35, 41, 45, 43, 48, 44, 40, 42, 36, 31, 27, 29, 25, 30, 34, 32,
  37, 33, 23, 12,
];

const VOLATILITY = [
  [20, 44],
  [32, 40],
  [44, 46],
  [56, 36],
  [68, 28],
  [80, 33],
  [92, 42],
  [104, 47],
  [116, 52],
  [128, 57],
  [138, 59],
] as const;

export function SvgKlineChartPreview(props: PictureProps) {
  const plot = useId();
  return (
    <Picture {...props} fontSize={4.6}>
      <clipPath id={plot}>
        <path d="M20 4H143V70H20Z" />
      </clipPath>
      <path d="M20 4H143V70H20Z" stroke={RULE} strokeWidth={0.5} strokeOpacity={0.5} />
      <path
        d="M20 17H143M20 31H143M20 45H143M20 59H143M35 4V70M58 4V70M81 4V70M104 4V70M127 4V70"
        stroke={RULE}
        strokeWidth={0.4}
        strokeOpacity={0.45}
        strokeDasharray="1.5 1.5"
      />
      <g clipPath={`url(#${plot})`}>
        <Candles closes={CLOSES} left={23} step={3.95} />
        <path d={lineThrough(VOLATILITY)} stroke={IV} strokeWidth={0.9} />
        <path d="M20 12H143" stroke={GAIN} strokeWidth={0.5} strokeDasharray="2 1.5" />
      </g>
      <circle cx={138} cy={59} r={1.4} fill={IV} />
      <g fill="currentColor" fillOpacity={0.7}>
        <Labels labels={['5178', '5160', '5148', '5136']} x={145} y={8} dy={18} anchor="start" />
        <Labels labels={['11.2', '10.8', '10.4', '10.0']} x={18} y={8} dy={15} anchor="end" />
        <Labels labels={['09:30', '10:30', '13:30', '14:30']} x={35} y={77} dx={23} />
      </g>
      <Tag x={143} y={12} width={20} text="5174" fill={GAIN} />
      <Tag x={1} y={61} width={18} text="9.97" fill={IV} />
    </Picture>
  );
}
