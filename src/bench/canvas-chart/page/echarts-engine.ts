import { BarChart, CandlestickChart, LineChart } from 'echarts/charts';
import { DataZoomComponent, GridComponent } from 'echarts/components';
import { init, use } from 'echarts/core';
import { CanvasRenderer } from 'echarts/renderers';
import { averageColumn } from './average-column';
import { type CreateEngine, PERIODS } from './engine';

use([BarChart, CandlestickChart, LineChart, DataZoomComponent, GridComponent, CanvasRenderer]);

export const echartsEngine: CreateEngine = (element, bars, visible) => {
  const chart = init(element);
  const candles = bars.map(({ open, close, low, high }) => [open, close, low, high]);
  const volumes = bars.map(({ volume }) => volume!);
  const closes = bars.map(({ close }) => close);
  const lines = PERIODS.map((period) => averageColumn(closes, period));
  const range = { startValue: bars.length - visible, endValue: bars.length - 1 };
  const axis = { type: 'category' as const, data: bars.map(({ time }) => new Date(time).toISOString()) };
  chart.setOption({
    animation: false,
    grid: [
      { left: 0, right: 50, top: 0, bottom: 126 },
      { left: 0, right: 50, height: 80, bottom: 26 },
    ],
    xAxis: [axis, { ...axis, gridIndex: 1, show: false }],
    yAxis: [
      { type: 'value', scale: true, position: 'right' },
      { type: 'value', gridIndex: 1, show: false },
    ],
    dataZoom: [{ type: 'inside', xAxisIndex: [0, 1], ...range }],
    series: [
      { type: 'candlestick', data: candles },
      { type: 'bar', data: volumes, xAxisIndex: 1, yAxisIndex: 1 },
      ...lines.map((data) => ({ type: 'line' as const, data, showSymbol: false })),
    ],
  });
  const show = (startValue: number, endValue: number) =>
    chart.dispatchAction({ type: 'dataZoom', startValue, endValue });
  const step = Math.max(1, Math.round(visible / 40));
  const last = bars.at(-1)!;
  return {
    wheel: (round) => show(range.startValue + (round % 2 === 0 ? step * 2 : 0), range.endValue - step),
    pan: (round) => {
      const by = round % 2 === 0 ? step : 0;
      show(Math.max(0, range.startValue - by), range.endValue - by);
    },
    tick: (round) => {
      const close = last.low + (round % 3);
      candles[candles.length - 1] = [last.open, close, last.low, last.high];
      volumes[volumes.length - 1] = last.volume! + round;
      for (const [at, line] of lines.entries()) {
        const others = closes.slice(1 - PERIODS[at]!, -1);
        line[line.length - 1] =
          [...others, close].reduce((sum, value) => sum + value, 0) / (others.length + 1);
      }
      chart.setOption({ series: [{ data: candles }, { data: volumes }, ...lines.map((data) => ({ data }))] });
    },
    remove: () => chart.dispose(),
  };
};
