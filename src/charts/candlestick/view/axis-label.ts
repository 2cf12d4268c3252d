import { clamp } from '@/shared-core/format/numbers';
import type { YAxis } from '../axis/axis-contract';
import type { Bounding } from '../bar';
import type { TextStyle } from '../styles/style-types';

/** Where the labels of a y-axis begin: at the chart, whichever side the axis is on. */
export const yAxisLabelPlace = (yAxis: YAxis, { width }: Readonly<Bounding>) =>
  yAxis.isFromZero() ? ({ x: 0, align: 'left' } as const) : ({ x: width, align: 'right' } as const);

/** The middle of a label, moved so far that none of it is cut off. */
export const wholeLabel = (middle: number, labelSize: number, size: number): number =>
  clamp(middle, labelSize / 2, size - labelSize / 2);

type Height = Pick<TextStyle, 'size' | 'paddingTop' | 'paddingBottom'>;

export const labelLevel = (
  y: number,
  { height }: Readonly<Bounding>,
  { size, paddingTop, paddingBottom }: Height,
): number => wholeLabel(y, paddingTop + size + paddingBottom, height);

/** The part of an axis that labels cover. */
export type Band = { top: number; bottom: number };

export const bandAt = (level: number, { size, paddingTop, paddingBottom }: Height): Band => ({
  top: level - size / 2 - paddingTop,
  bottom: level + size / 2 + paddingBottom,
});
