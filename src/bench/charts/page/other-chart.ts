import { CandlestickChart } from 'echarts/charts';
import { DataZoomComponent, GridComponent } from 'echarts/components';
import { init, use } from 'echarts/core';
import { CanvasRenderer } from 'echarts/renderers';
import type { Bar } from '@/charts/candlestick/bar';
import type { BenchedChart } from './benched-chart';

use([CandlestickChart, DataZoomComponent, GridComponent, CanvasRenderer]);

export function otherChart(element: HTMLElement, bars: Bar[], visible: number): BenchedChart {
  const chart = init(element);
  const data = bars.map(({ open, close, low, high }) => [open, close, low, high]);
  const range = { startValue: bars.length - visible, endValue: bars.length - 1 };
  chart.setOption({
    animation: false,
    grid: { left: 0, right: 50, top: 0, bottom: 26 },
    xAxis: { type: 'category', data: bars.map(({ timestamp }) => new Date(timestamp).toISOString()) },
    yAxis: { type: 'value', scale: true, position: 'right' },
    dataZoom: [{ type: 'inside', ...range }],
    series: [{ type: 'candlestick', data }],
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
      const last = data.at(-1);
      if (last) data[data.length - 1] = [last[0]!, last[2]! + (round % 3), last[2]!, last[3]!];
      chart.setOption({ series: [{ data }] });
    },
    remove: () => chart.dispose(),
  };
}
