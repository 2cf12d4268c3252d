import { CanvasChart } from '@/charts/canvas/canvas-chart';
import { type CreateEngine, PERIODS } from './engine';

export const canvasEngine: CreateEngine = (element, bars, visible) => {
  const chart = new CanvasChart(element, {
    priceScale: { minMove: 1 },
    timeScale: { minBarSpacing: 0.001 },
    legend: { visible: false },
    lastPrice: { animation: 'disabled' },
  });
  chart.series.addHistogram({ id: 'volume', scale: 'overlay', valueSource: 'volume', zOrder: 0 });
  chart.transaction((change) => {
    change.setData(bars);
    change.series('volume').setData(bars);
  });
  for (const period of PERIODS) chart.studies.add({ definitionId: 'sma', parameters: { period } });
  const view = { from: bars.length - visible, to: bars.length };
  chart.setVisibleLogicalRange(view);
  const step = visible / 40;
  const last = bars.at(-1)!;
  return {
    wheel: (round) => {
      const by = round % 2 === 0 ? step : 0;
      chart.setVisibleLogicalRange({ from: view.from + 2 * by, to: view.to - by });
    },
    pan: (round) => {
      const by = round % 2 === 0 ? step : 0;
      chart.setVisibleLogicalRange({ from: view.from - by, to: view.to - by });
    },
    tick: (round) => {
      const bar = { ...last, close: last.low + (round % 3), volume: last.volume! + round };
      chart.transaction((change) => {
        change.updateData(bar);
        change.series('volume').updateData(bar);
      });
    },
    remove: () => chart.destroy(),
  };
};
