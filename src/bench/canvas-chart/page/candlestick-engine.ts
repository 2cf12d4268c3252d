import type { Bar } from '@/charts/candlestick/bar';
import { PaneIdConstants } from '@/charts/candlestick/constants';
import { dispose, init } from '@/charts/candlestick/init';
import { type CreateEngine, PERIODS } from './engine';

export const candlestickEngine: CreateEngine = (element, bars, visible) => {
  const chart = init(element, { timezone: 'Asia/Shanghai', layout: { barSpaceLimit: { min: 0.001 } } });
  if (!chart) throw new Error('There is no chart');
  let push = (_bar: Bar) => {};
  const data = bars.map(({ time, ...prices }) => ({ timestamp: time, ...prices }));
  chart.setOffsetRightDistance(0);
  chart.setSymbol({ ticker: 'm2605', pricePrecision: 0 });
  chart.setPeriod({ type: 'minute', span: 1 });
  chart.setDataLoader({
    getBars: ({ type, callback }) => callback(type === 'init' ? data : []),
    subscribeBar: ({ callback }) => {
      push = callback;
    },
  });
  chart.createIndicator({ name: 'MA', paneId: PaneIdConstants.CANDLE, calcParams: PERIODS }, true);
  chart.createIndicator({ name: 'VOL', calcParams: [] });
  chart.setBarSpace((chart.getSize('candle_pane', 'main')?.width ?? 0) / visible);
  const last = data.at(-1)!;
  return {
    wheel: (round) => chart.zoomAtCoordinate(round % 2 === 0 ? 1.1 : 1 / 1.1, { x: 400 }),
    pan: (round) => chart.scrollByDistance(round % 2 === 0 ? 20 : -20),
    tick: (round) => push({ ...last, close: last.low + (round % 3), volume: last.volume! + round }),
    remove: () => dispose(chart),
  };
};
