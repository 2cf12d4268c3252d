import { CanvasChart } from '@/charts/canvas/canvas-chart';
import type { PricedBar } from '@/charts/canvas/contract';

const MARKS = 40;

/** A week of minutes with volumes, a volatility, marks and three studies, as the gamma page has them. */
export function showGammaPage(element: HTMLElement, bars: readonly PricedBar[]): CanvasChart {
  const chart = new CanvasChart(element, { priceScale: { minMove: 1 }, crosshair: { mode: 'normal' } });
  chart.series.addHistogram({ id: 'volume', scale: 'overlay', valueSource: 'volume', zOrder: 0 });
  chart.series.addLine({ id: 'iv', scale: 'new-left', lastValue: {} });
  chart.transaction((change) => {
    change.setData(bars);
    change.series('volume').setData(bars);
    change.line('iv').setData(bars.map(({ time, close }) => ({ time, value: close / 100 })));
  });
  for (const definitionId of ['sma', 'macd', 'rsi']) chart.studies.add({ definitionId });
  setMarks(chart, bars, 0);
  chart.fitContent();
  return chart;
}

function setMarks(chart: CanvasChart, bars: readonly PricedBar[], round: number): void {
  const step = Math.floor(bars.length / MARKS);
  chart.marks.set(
    Array.from({ length: MARKS }, (_, at) => ({
      id: `event-${at}`,
      time: bars[at * step]!.time,
      channel: 'event' as const,
      placement: 'aboveBar' as const,
      icon: { type: 'builtin' as const, name: 'flag' as const },
      color: round % 2 === 0 ? '#e3b65b' : '#4cc3ff',
    })),
  );
}

export function tickGammaPage(chart: CanvasChart, bars: readonly PricedBar[], round: number): void {
  const last = bars.at(-1)!;
  const bar = { ...last, close: last.low + (round % 3), volume: last.volume! + round };
  chart.transaction((change) => {
    change.updateData(bar);
    change.series('volume').updateData(bar);
    change.line('iv').updateData({ time: bar.time, value: bar.close / 100 });
  });
  setMarks(chart, bars, round);
}
