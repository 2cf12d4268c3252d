import { vi } from 'vitest';
import type { Bar } from '../bar';
import { dispose, init } from '../init';

/** For tests: a chart with one-minute bars, as large as `size` says at its next layout. */
export function openChart(bars: readonly Bar[]) {
  const size = { width: 800, height: 426 };
  vi.spyOn(HTMLElement.prototype, 'clientWidth', 'get').mockImplementation(() => size.width);
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockImplementation(() => size.height);
  const container = document.createElement('div');
  document.body.append(container);
  const chart = init(container)!;
  const opened = {
    chart,
    container,
    size,
    /** The running bar as it now is, or the next one. */
    push: (_bar: Bar) => {},
    /** Answers the chart's question for bars before the first. */
    addOlder: (_bars: Bar[]) => {},
    close() {
      dispose(chart);
      container.remove();
      vi.restoreAllMocks();
    },
  };
  chart.setDataLoader({
    getBars: ({ type, callback }) => {
      if (type === 'init') callback([...bars], { forward: true, backward: false });
      else opened.addOlder = callback;
    },
    subscribeBar: ({ callback }) => {
      opened.push = callback;
    },
  });
  chart.setSymbol({ ticker: 'm2605', pricePrecision: 0 });
  chart.setPeriod({ type: 'minute', span: 1 });
  return opened;
}

/** After the layout, which waits for the end of the running script. */
export async function laidOut(): Promise<void> {
  for (let turn = 0; turn < 4; turn++) await Promise.resolve();
}

/** After the frame in which the layout is drawn. */
export async function drawn(): Promise<void> {
  await laidOut();
  await new Promise(requestAnimationFrame);
}
