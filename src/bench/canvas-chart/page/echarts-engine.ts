import { BarChart, CandlestickChart, LineChart } from 'echarts/charts';
import { DatasetComponent, DataZoomComponent, GridComponent } from 'echarts/components';
import { init, use } from 'echarts/core';
import { CanvasRenderer } from 'echarts/renderers';
import { averageColumn } from './average-column';
import { type CreateEngine, PERIODS } from './engine';

use([
  BarChart,
  CandlestickChart,
  LineChart,
  DatasetComponent,
  DataZoomComponent,
  GridComponent,
  CanvasRenderer,
]);

const PRICES = ['open', 'close', 'low', 'high'];
const AVERAGES = PERIODS.map((period) => `average of ${period}`);
/** The first names the bar by its number among the times of the axis. */
const COLUMNS = ['bar', ...PRICES, 'volume', ...AVERAGES];

/** All numbers in one typed array: so the library takes them as they are. */
export const echartsEngine: CreateEngine = (element, bars, visible) => {
  const chart = init(element);
  const closes = bars.map(({ close }) => close);
  const averages = PERIODS.map((period) => averageColumn(closes, period));
  const source = new Float64Array(bars.length * COLUMNS.length);
  bars.forEach(({ open, close, low, high, volume }, at) => {
    const row = [at, open, close, low, high, volume!, ...averages.map((column) => column[at]!)];
    source.set(row, at * COLUMNS.length);
  });
  const dataset = { dimensions: COLUMNS, source };
  const range = { startValue: bars.length - visible, endValue: bars.length - 1 };
  const axis = { type: 'category' as const, data: bars.map(({ time }) => time) };
  chart.setOption({
    animation: false,
    grid: [
      { left: 0, right: 50, top: 0, bottom: 126 },
      { left: 0, right: 50, height: 80, bottom: 26 },
    ],
    dataset,
    xAxis: [axis, { ...axis, gridIndex: 1, show: false }],
    yAxis: [
      { type: 'value', scale: true, position: 'right' },
      { type: 'value', gridIndex: 1, show: false },
    ],
    dataZoom: [{ type: 'inside', xAxisIndex: [0, 1], ...range }],
    series: [
      { type: 'candlestick', encode: { x: 'bar', y: PRICES } },
      { type: 'bar', encode: { x: 'bar', y: 'volume' }, xAxisIndex: 1, yAxisIndex: 1, large: true },
      ...AVERAGES.map((y) => ({
        ...{ type: 'line' as const, encode: { x: 'bar', y }, showSymbol: false },
        sampling: 'lttb' as const,
      })),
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
      closes[closes.length - 1] = close;
      const means = PERIODS.map(
        (period) => closes.slice(-period).reduce((sum, value) => sum + value, 0) / period,
      );
      const row = [bars.length - 1, last.open, close, last.low, last.high, last.volume! + round, ...means];
      source.set(row, source.length - COLUMNS.length);
      chart.setOption({ dataset });
    },
    remove: () => chart.dispose(),
  };
};
