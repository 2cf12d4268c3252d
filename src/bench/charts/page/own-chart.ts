import type { Bar } from '@/charts/candlestick/bar';
import { dispose, init } from '@/charts/candlestick/init';
import type { BenchedChart } from './benched-chart';

export function ownChart(element: HTMLElement, bars: Bar[], visible: number): BenchedChart {
  const chart = init(element, { timezone: 'Asia/Shanghai', layout: { barSpaceLimit: { min: 0.001 } } });
  if (!chart) throw new Error('There is no chart');
  let push = (_bar: Bar) => {};
  chart.setOffsetRightDistance(0);
  chart.setSymbol({ ticker: 'm2605', pricePrecision: 0 });
  chart.setPeriod({ type: 'minute', span: 1 });
  chart.setDataLoader({
    getBars: ({ type, callback }) => callback(type === 'init' ? [...bars] : []),
    subscribeBar: ({ callback }) => {
      push = callback;
    },
  });
  chart.setBarSpace((chart.getSize('candle_pane', 'main')?.width ?? 0) / visible);
  return {
    wheel: (round) => chart.zoomAtCoordinate(round % 2 === 0 ? 1.1 : 1 / 1.1, { x: 400 }),
    pan: (round) => chart.scrollByDistance(round % 2 === 0 ? 20 : -20),
    tick: (round) => {
      const last = chart.getDataList().at(-1);
      if (last) push({ ...last, close: last.low + (round % 3) });
    },
    remove: () => dispose(chart),
  };
}
