/*
 * Builds the ECharts options for a ranking of seats: one horizontal bar per row, with the lots and
 * their change as text. The caller reads the theme's colours from an element first and passes them
 * in with the rows and a density. ECharts then calls the custom renderer for each data item, which
 * turns lots into pixels and has the bar drawn. Renderer and tooltip both look the row up by its
 * data index, so the series data must keep the order of `rows`.
 */
import type {
  CustomSeriesRenderItemAPI,
  CustomSeriesRenderItemParams,
  CustomSeriesRenderItemReturn,
} from 'echarts';
import type { EChartsCoreOption } from 'echarts/core';
import { textWidth } from '@/charts/surface/text-width';
import { tipRows, tipTitle } from '@/components/charts/tip-markup';
import { getCssVarColor } from '@/ui/colors';
import { computeMaxScale, formatChange, type SeatRow } from './seat-rows';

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
/**
 * Typed after the regular density, so a measure added there has to be given here too.
 */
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

type Density = typeof REGULAR_DENSITY;

const CHANGE_SIZE = 11;
const CHANGE_GAP = 4;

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

type SeatColors = ReturnType<typeof readSeatColors>;

const changeColor = (change: number, { more, less, unchanged }: SeatColors) =>
  change > 0 ? more : change < 0 ? less : unchanged;

/** A member's bar: his lots, over their end what he has given up, and behind it what he has added. */
function drawSeat(
  row: SeatRow,
  colors: SeatColors,
  { barHeight, labelOffset, lotsSize }: Density,
  plotRight: number,
  [start, end, y]: readonly [number, number, number],
): CustomSeriesRenderItemReturn {
  const { current, increase, decrease, change, total } = row;
  // Pixels per lot; the caller has made sure that `total` is above zero. With a bar from 80 to 330
  // px and a total of 1000, a lot is 0.25 px: 800 current lots end at 280, and 200 added ones fill
  // 280 to 330.
  const unit = (end - start) / total;
  const lotsEnd = start + current * unit;
  const gradient = {
    type: 'linear' as const,
    ...{ x: 0, y: 0, x2: 1, y2: 0 },
    colorStops: [
      { offset: 0, color: colors.lots },
      { offset: 1, color: colors.lotsEnd },
    ],
  };
  // Returns a list so that a part without width can be spread into the children as nothing. On
  // entering, a part grows from zero width.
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
  // More can have been given up than is left. The cap keeps the overlay within the bar: 150 given
  // up with 100 left covers those 100 and does not run past the start.
  const removed = Math.min(decrease, current) * unit;

  const lots = String(current);
  const lotsFont = `800 ${lotsSize}px ${colors.font}`;
  // Measures against the part of the bar that the overlay leaves free. If the lots reach from 80
  // to 280 px and 50 px are covered, 150 px remain, enough for a 30 px number with its offset of
  // 8.
  const fits = labelOffset + textWidth(lots, lotsFont) <= lotsEnd - removed - start;
  // Later children are painted over earlier ones, so the given-up part has to follow the lots it
  // covers, and the texts come last.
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
          // A number that is longer than its bar stands behind it, where it can be read.
          x: fits ? start + labelOffset : end + CHANGE_GAP,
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
          text: formatChange(change),
          x: plotRight,
          y,
          fill: changeColor(change, colors),
          font: `700 ${CHANGE_SIZE}px ${colors.font}`,
          align: 'right',
          verticalAlign: 'middle',
        },
      },
    ],
  };
}

/**
 * The line for the change is left out when nothing changed, so the tooltip then shows the lots
 * alone.
 */
function describeTip(row: SeatRow | undefined, seriesName: string, colors: SeatColors): string {
  if (!row) return '';
  const { broker, current, change } = row;
  const color = changeColor(change, colors);
  return (
    tipTitle(broker) +
    tipRows([
      [{ text: seriesName, color: colors.lots }, current],
      ...(change === 0
        ? []
        : [
            [
              { text: change > 0 ? '增加' : '减少', color },
              { text: formatChange(change), color },
            ],
          ]),
    ])
  );
}

export function createSeatChart(
  rows: readonly SeatRow[],
  seriesName: string,
  density: Density,
  colors: SeatColors,
): EChartsCoreOption {
  const { grid, tickSize, nameSize } = density;
  return {
    grid: { ...grid, containLabel: false },
    tooltip: {
      trigger: 'item',
      formatter: ({ dataIndex }: { dataIndex: number }) => describeTip(rows[dataIndex], seriesName, colors),
    },
    xAxis: {
      type: 'value',
      min: 0,
      max: computeMaxScale(rows),
      splitLine: { show: false },
      axisLine: { show: true, lineStyle: { color: 'var(--seat-axis)' } },
      axisTick: { show: true, lineStyle: { color: 'var(--seat-axis)' } },
      axisLabel: { color: 'var(--seat-ticks)', fontSize: tickSize, fontWeight: 600, hideOverlap: true },
    },
    yAxis: {
      type: 'category',
      inverse: true,
      data: rows.map(({ broker }) => broker),
      axisLine: { show: false },
      axisTick: { show: false },
      axisLabel: { color: 'var(--seat-names)', fontSize: nameSize, fontWeight: 650, interval: 0 },
    },
    series: [
      {
        type: 'custom',
        name: seriesName,
        data: rows.map(({ total }, index) => [total, index]),
        renderItem({ dataIndex, coordSys }: CustomSeriesRenderItemParams, api: CustomSeriesRenderItemAPI) {
          const row = rows[dataIndex];
          // Without this check a row with a total of zero would lead to a division by zero when
          // the lots are scaled.
          if (!row || row.total <= 0) return null;
          // `coord` turns axis values into pixels: lots 0 and `total` give the ends of the bar,
          // and the row's index gives the middle of its band.
          const [start = 0, y = 0] = api.coord([0, dataIndex]);
          const [end = 0] = api.coord([row.total, dataIndex]);
          const { x, width } = coordSys as unknown as { x: number; width: number };
          // Lies in the margin right of the plot, near the edge of the chart, where the change is
          // set flush right. In a chart 500 px wide at regular density the plot ends at 80 + 362 =
          // 442; adding 58 and taking off 4 gives 496.
          const plotRight = x + width + grid.right - CHANGE_GAP;
          return drawSeat(row, colors, density, plotRight, [start, end, y]);
        },
      },
    ],
  };
}
