import type { EChartsCoreOption } from 'echarts/core';
import { tipRows, tipTitle } from '@/components/charts/tip-markup';
import type { StrikePositionModel, StrikeRow, StrikeSeries } from './strike-model';

const SIDE_COLORS = { C: 'var(--zent-red)', P: 'var(--zent-green)', future: 'var(--zent-future)' } as const;

export const sideColor = (side: StrikeSeries['stackId']): string => SIDE_COLORS[side];

const BAR_WIDTH = 13;
const BAR_GAP = 2;
/** Above and below the bars. */
const ROOM = 12;

/** The colour, thinned: charts write a variable's value, which then has two digits of opacity behind it. */
const thinned = (color: string, percent: number) =>
  color +
  Math.round(percent * 2.55)
    .toString(16)
    .padStart(2, '0');

const signed = (lots: number) => (lots > 0 ? `+${lots}` : String(lots));

export function describeStrike(row: StrikeRow | undefined, series: readonly StrikeSeries[]): string {
  if (!row) return '';
  const lines = row.futureDetails
    ? row.futureDetails.flatMap(({ expLabel, long, short }) => [
        ...(long > 0 ? [[{ text: `${expLabel} 多头`, dot: sideColor('future') }, signed(long)]] : []),
        ...(short > 0 ? [[{ text: `${expLabel} 空头`, dot: sideColor('future') }, signed(-short)]] : []),
      ])
    : series.flatMap(({ key, expLabel, stackId }) => {
        const lots = row.lots.get(key) ?? 0;
        return lots === 0
          ? []
          : [[{ text: `${expLabel} ${stackId}`, dot: sideColor(stackId) }, signed(lots)]];
      });
  if (lines.length === 0) return '';
  return tipTitle(row.futureDetails ? '期货持仓' : `行权价 ${row.strikeLabel}`) + tipRows(lines);
}

export function createStrikeChart({ series, rows }: StrikePositionModel): EChartsCoreOption {
  return {
    grid: { top: ROOM, bottom: 20, left: 8, right: 34 },
    tooltip: {
      trigger: 'axis',
      axisPointer: { type: 'none' },
      formatter: ([hovered]: { dataIndex: number }[]) =>
        describeStrike(rows[hovered?.dataIndex ?? -1], series),
    },
    xAxis: {
      type: 'category',
      data: rows.map(({ strikeLabel }) => strikeLabel),
      axisLine: { show: false },
      axisTick: { show: false },
      axisLabel: { fontSize: 12, hideOverlap: true, showMinLabel: true, showMaxLabel: true },
    },
    yAxis: {
      type: 'value',
      position: 'right',
      minInterval: 1,
      splitLine: { show: false },
      axisLabel: { fontSize: 11, hideOverlap: true },
    },
    animationDuration: 500,
    series: series.map(({ key, stackId, shade }, index) => ({
      type: 'bar',
      name: key,
      stack: stackId,
      barMaxWidth: BAR_WIDTH,
      barGap: `${(BAR_GAP / BAR_WIDTH) * 100}%`,
      // A bar of no lots would still show its edge.
      data: rows.map(({ lots }) => lots.get(key) || null),
      itemStyle: {
        color: thinned(sideColor(stackId), shade),
        // However faint a month is, its bars keep their edge.
        borderColor: sideColor(stackId),
        borderWidth: 1,
        borderRadius: [1, 1, 0, 0],
      },
      ...(index === 0 && {
        markLine: {
          silent: true,
          symbol: 'none',
          label: { show: false },
          lineStyle: { color: 'var(--zent-chart-axis)', type: 'solid', opacity: 0.75 },
          data: [{ yAxis: 0 }],
        },
      }),
    })),
  };
}
