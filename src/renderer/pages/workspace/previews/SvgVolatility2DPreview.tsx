import { Labels, type Points, RULE } from './drawing';
import { Picture, type PictureProps } from './Picture';
import { Smile } from './Smile';

const HEIGHTS = [20, 27, 33, 38, 42, 45.5, 48, 48.5, 44, 33, 15];
const CURRENT: Points = HEIGHTS.map((y, index) => [22 + index * 12, y]);
const COMPARED: Points = HEIGHTS.map((y, index) => [22 + index * 12, y - 4 + index * 0.3]);

const PUTS: Points = [
  [20, 6],
  [32, 10],
  [44, 15],
  [56, 12],
  [68, 17],
  [80, 11],
  [92, 5],
];
const CALLS: Points = [
  [73, 7],
  [85, 13],
  [97, 22],
  [109, 15],
  [121, 17],
  [133, 9],
];

export const SvgVolatility2DPreview = (props: PictureProps) => (
  <Picture {...props} fontSize={4.6}>
    <path d="M18 70H146" stroke={RULE} strokeWidth={0.5} strokeOpacity={0.7} />
    <path d="M18 12H146M18 41H146" stroke={RULE} strokeWidth={0.4} strokeOpacity={0.3} />
    <Smile
      current={CURRENT}
      compared={COMPARED}
      puts={PUTS}
      calls={CALLS}
      baseLine={70}
      barWidth={4.5}
      prices={[80, 84]}
      top={6}
      dot={1.2}
    />
    <g fill="currentColor" fillOpacity={0.7}>
      <Labels labels={['30%', '26%', '22%']} x={15} y={13.6} dy={28} anchor="end" />
      <Labels labels={['4k', '2k', '0']} x={149} y={13.6} dy={28} anchor="start" />
      <Labels labels={['750', '850', '950', '1050']} x={28} y={77} dx={36} />
    </g>
  </Picture>
);
