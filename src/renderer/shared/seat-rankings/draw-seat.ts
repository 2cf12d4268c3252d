import type { CustomSeriesRenderItemReturn } from 'echarts';
import { textWidth } from '@/charts/surface/text-width';
import { getCssVarColor } from '@/ui/colors';
import { formatChange, type SeatRow } from './seat-rows';

export const REGULAR_DENSITY = {
  rowHeight: 30,
  padding: 54,
  grid: { left: 80, right: 58, top: 12, bottom: 10 },
  barHeight: 14,
  labelOffset: 8,
  lotsSize: 10,
  tickSize: 10,
  nameSize: 11,
};
export const COMPACT_DENSITY: typeof REGULAR_DENSITY = {
  rowHeight: 24,
  padding: 42,
  grid: { left: 62, right: 42, top: 8, bottom: 6 },
  barHeight: 10,
  labelOffset: 6,
  lotsSize: 9,
  tickSize: 9,
  nameSize: 10,
};

export type Density = typeof REGULAR_DENSITY;

const CHANGE_SIZE = 11;
export const CHANGE_GAP = 4;

/** Drawn shapes know no style variables: the colours of the theme that is on the screen. */
export function readSeatColors(element: Element) {
  const read = (name: string) => getCssVarColor(`--seat-${name}`, element);
  return {
    lots: read('lots'),
    lotsEnd: read('lots-end'),
    added: read('added'),
    removed: read('removed'),
    more: read('more'),
    less: read('less'),
    unchanged: read('unchanged'),
    lotsInside: getCssVarColor('--on-fill', element),
    lotsBehind: getCssVarColor('--foreground', element),
    font: getComputedStyle(element).fontFamily,
  };
}

export type SeatColors = ReturnType<typeof readSeatColors>;

export const changeColor = (change: number | null, { more, less, unchanged }: SeatColors) =>
  !change ? unchanged : change > 0 ? more : less;

/** A member's bar: his lots, over their end what he has given up, and behind it what he has added. */
export function drawSeat(
  row: SeatRow,
  colors: SeatColors,
  { barHeight, labelOffset, lotsSize }: Density,
  plotRight: number,
  [start, end, y]: readonly [number, number, number],
): CustomSeriesRenderItemReturn {
  const { current, increase, decrease, change, total } = row;
  const unit = (end - start) / total;
  const lotsEnd = start + current * unit;
  const gradient = {
    type: 'linear' as const,
    x: 0,
    y: 0,
    x2: 1,
    y2: 0,
    colorStops: [
      { offset: 0, color: colors.lots },
      { offset: 1, color: colors.lotsEnd },
    ],
  };
  const segment = (x: number, width: number, fill: string | typeof gradient) =>
    width > 0
      ? [
          {
            type: 'rect' as const,
            shape: { x, y: y - barHeight / 2, width, height: barHeight, r: barHeight / 2 },
            style: { fill },
            enterFrom: { shape: { width: 0 } },
          },
        ]
      : [];
  const removed = Math.min(decrease, current) * unit;

  const lots = String(current);
  const lotsFont = `800 ${lotsSize}px ${colors.font}`;
  const lotsWidth = textWidth(lots, lotsFont);
  const fits = labelOffset + lotsWidth <= lotsEnd - removed - start;
  const changeText = formatChange(change);
  const changeFont = `700 ${CHANGE_SIZE}px ${colors.font}`;
  const changeStart = plotRight - textWidth(changeText, changeFont);
  return {
    type: 'group',
    children: [
      ...segment(start, current * unit, gradient),
      ...segment(lotsEnd - removed, removed, colors.removed),
      ...segment(lotsEnd, increase * unit, colors.added),
      {
        type: 'text',
        silent: true,
        style: {
          text: lots,
          // A number that is longer than its bar stands behind it, where it can be read, but never in the change.
          x: fits ? start + labelOffset : Math.min(end + CHANGE_GAP, changeStart - CHANGE_GAP - lotsWidth),
          y,
          fill: fits ? colors.lotsInside : colors.lotsBehind,
          font: lotsFont,
          verticalAlign: 'middle',
        },
      },
      {
        type: 'text',
        silent: true,
        style: {
          text: changeText,
          x: plotRight,
          y,
          fill: changeColor(change, colors),
          font: changeFont,
          align: 'right',
          verticalAlign: 'middle',
        },
      },
    ],
  };
}
