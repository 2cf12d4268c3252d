import type { Bar } from '@/charts/candlestick/bar';
import type { ChartImp } from '@/charts/candlestick/chart';
import { dispose, init } from '@/charts/candlestick/init';

const COLUMNS = 4;
const ROWS = 2;

export type ChartDesk = { tick: (round: number) => void; remove: () => void };

/** A desk full of charts as traders set them up, each over a week of minutes. */
export function chartDesk(bars: Bar[]): ChartDesk {
  const pushes: ((bar: Bar) => void)[] = [];
  const charts = Array.from({ length: COLUMNS * ROWS }, (_, at) => {
    const element = document.body.appendChild(document.createElement('div'));
    const [width, height] = [1600 / COLUMNS, 900 / ROWS];
    element.style.cssText = `position:absolute;width:${width}px;height:${height}px;left:${(at % COLUMNS) * width}px;top:${Math.floor(at / COLUMNS) * height}px`;
    const chart = init(element, { timezone: 'Asia/Shanghai', layout: { barSpaceLimit: { min: 0.001 } } });
    if (!chart) throw new Error('There is no chart');
    chart.setOffsetRightDistance(0);
    chart.setSymbol({ ticker: `m26${at}`, pricePrecision: 0 });
    chart.setPeriod({ type: 'minute', span: 1 });
    chart.setDataLoader({
      getBars: ({ type, callback }) => callback(type === 'init' ? [...bars] : []),
      subscribeBar: ({ callback }) => pushes.push(callback),
    });
    setUp(chart);
    chart.setBarSpace((chart.getSize('candle_pane', 'main')?.width ?? 0) / bars.length);
    return chart;
  });
  const last = bars.at(-1)!;
  return {
    tick: (round) => {
      for (const push of pushes) push({ ...last, close: last.low + (round % 3) });
    },
    remove: () => {
      for (const chart of charts) {
        const element = chart.getContainer();
        dispose(chart);
        element.remove();
      }
    },
  };
}

function setUp(chart: ChartImp): void {
  for (const name of ['MA', 'BOLL']) chart.createIndicator({ name, paneId: 'candle_pane' }, true);
  for (const name of ['MACD', 'KDJ']) chart.createIndicator(name);
}
