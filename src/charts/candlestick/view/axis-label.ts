import { textWidth } from '@/charts/surface/text-width';
import { clamp } from '@/shared-core/format/numbers';
import type { YAxis } from '../axis/axis-contract';
import type { Bounding } from '../bar';
import type { TextStyle } from '../styles/style-types';
import { fontOf } from '../utils/fonts';

/** Where the labels of a y-axis begin: at the chart, whichever side the axis is on. */
export const yAxisLabelPlace = (yAxis: YAxis, { width }: Readonly<Bounding>) =>
  yAxis.isFromZero() ? ({ x: 0, align: 'left' } as const) : ({ x: width, align: 'right' } as const);

/** The middle of a label, moved so far that none of it is cut off. */
const wholeLabel = (middle: number, labelSize: number, size: number): number =>
  clamp(middle, labelSize / 2, size - labelSize / 2);

type Height = Pick<TextStyle, 'size' | 'paddingTop' | 'paddingBottom'>;

export const labelLevel = (
  y: number,
  { height }: Readonly<Bounding>,
  { size, paddingTop, paddingBottom }: Height,
): number => wholeLabel(y, paddingTop + size + paddingBottom, height);

/** The part of an axis that a label covers, along it. */
export type Band = { from: number; to: number };

export const bandAt = (level: number, { size, paddingTop, paddingBottom }: Height): Band => ({
  from: level - size / 2 - paddingTop,
  to: level + size / 2 + paddingBottom,
});

/** A time on the axis below the bars. */
export function timeLabel(x: number, text: string, style: TextStyle, { width }: Readonly<Bounding>) {
  const size = style.paddingLeft + textWidth(text, fontOf(style)) + style.paddingRight;
  // One whose bar is out of sight goes with it.
  const middle = x < 0 || x > width ? x : wholeLabel(x, size, width);
  return {
    attrs: { x: middle, y: 0, text, align: 'center' as const },
    band: { from: middle - size / 2, to: middle + size / 2 },
  };
}
