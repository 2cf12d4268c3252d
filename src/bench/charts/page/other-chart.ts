import { CandlestickChart } from 'echarts/charts';
import { DataZoomComponent, GridComponent } from 'echarts/components';
import { init, use } from 'echarts/core';
import { CanvasRenderer } from 'echarts/renderers';
import type { Bar } from '@/charts/candlestick/bar';
import type { BenchedChart } from './benched-chart';

use([CandlestickChart, DataZoomComponent, GridComponent, CanvasRenderer]);

/** The first names the bar by its number among the times of the axis. */
const COLUMNS = ['bar', 'open', 'close', 'low', 'high'];
const CLOSE = 2;

/** All numbers in one typed array: so the library takes them as they are. */
export function otherChart(element: HTMLElement, bars: Bar[], visible: number): BenchedChart {
  const chart = init(element);
  const data = new Float64Array(bars.length * COLUMNS.length);
  bars.forEach(({ open, close, low, high }, at) => {
    data.set([at, open, close, low, high], at * COLUMNS.length);
  });
  const last = bars.at(-1)!;
  const range = { startValue: bars.length - visible, endValue: bars.length - 1 };
  chart.setOption({
    animation: false,
    grid: { left: 0, right: 50, top: 0, bottom: 26 },
    xAxis: { type: 'category', data: bars.map(({ timestamp }) => timestamp) },
    yAxis: { type: 'value', scale: true, position: 'right' },
    dataZoom: [{ type: 'inside', ...range }],
    series: [{ type: 'candlestick', dimensions: COLUMNS, encode: { x: 'bar', y: COLUMNS.slice(1) }, data }],
  });
  const show = (startValue: number, endValue: number) =>
    chart.dispatchAction({ type: 'dataZoom', startValue, endValue });
  const step = Math.max(1, Math.round(visible / 40));
  return {
    wheel: (round) => show(range.startValue + (round % 2 === 0 ? step * 2 : 0), range.endValue - step),
    pan: (round) => {
      const by = round % 2 === 0 ? step : 0;
      show(Math.max(0, range.startValue - by), range.endValue - by);
    },
    tick: (round) => {
      data[data.length - COLUMNS.length + CLOSE] = last.low + (round % 3);
      chart.setOption({ series: [{ data }] });
    },
    remove: () => chart.dispose(),
  };
}
