import type { CustomSeriesRenderItemAPI, CustomSeriesRenderItemParams } from 'echarts';
import type { EChartsCoreOption } from 'echarts/core';
import { tipRows, tipTitle } from '@/components/charts/tip-markup';
import { CHANGE_GAP, changeColor, type Density, drawSeat, type SeatColors } from './draw-seat';
import { computeMaxScale, computeStep, formatChange, type SeatRow } from './seat-rows';

function describeTip(row: SeatRow | undefined, seriesName: string, colors: SeatColors): string {
  if (!row) return '';
  const { broker, current, change } = row;
  const color = changeColor(change, colors);
  return (
    tipTitle(broker) +
    tipRows([
      [{ text: seriesName, color: colors.lots }, current],
      ...(!change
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
  const max = computeMaxScale(rows);
  const step = computeStep(rows);
  /** Marks that are many have a number at every second. */
  const numbered = max / step > 5 ? 2 : 1;
  return {
    grid: { ...grid, containLabel: false },
    tooltip: {
      trigger: 'item',
      formatter: ({ dataIndex }: { dataIndex: number }) => describeTip(rows[dataIndex], seriesName, colors),
    },
    xAxis: {
      type: 'value',
      min: 0,
      max,
      interval: step,
      splitLine: { show: false },
      axisLine: { show: true, lineStyle: { color: 'var(--seat-axis)' } },
      axisTick: { show: true, lineStyle: { color: 'var(--seat-axis)' } },
      axisLabel: {
        color: 'var(--seat-ticks)',
        fontSize: tickSize,
        fontWeight: 600,
        hideOverlap: true,
        formatter: (lots: number) => (Math.round(lots / step) % numbered === 0 ? lots.toLocaleString() : ''),
      },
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
          if (!row || row.total <= 0) return null;
          const [start = 0, y = 0] = api.coord([0, dataIndex]);
          const [end = 0] = api.coord([row.total, dataIndex]);
          const { x, width } = coordSys as unknown as { x: number; width: number };
          const plotRight = x + width + grid.right - CHANGE_GAP;
          return drawSeat(row, colors, density, plotRight, [start, end, y]);
        },
      },
    ],
  };
}
