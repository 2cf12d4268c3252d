import { vi } from 'vitest';
import { CanvasChart } from '../canvas-chart';
import type { CanvasChartOptions } from '../options';
import { createRecordedContext, type Painted } from './recorded-context';

/** These are mixed by the browser, which no test has. */
export const COLORS = { series: { area: '#808080', volumeUp: '#808080', volumeDown: '#808080' } };

/** For tests: charts in elements of a given size, whose frames come when the test says so. */
export function createChartDesk() {
  const size = { width: 800, height: 424 };
  const contexts = new Map<HTMLCanvasElement, ReturnType<typeof createRecordedContext>>();
  const frames = new Map<number, FrameRequestCallback>();
  const errors: unknown[] = [];
  const charts: CanvasChart[] = [];
  let observers: (() => void)[] = [];
  let lastFrame = 0;

  // Every variable of the theme is grey.
  vi.stubGlobal('getComputedStyle', (element: HTMLElement) => ({
    getPropertyValue: () => '#808080',
    color: element.style.color,
    fontFamily: 'sans-serif',
  }));
  vi.spyOn(HTMLElement.prototype, 'clientWidth', 'get').mockImplementation(() => size.width);
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockImplementation(() => size.height);
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockImplementation(function getContext(
    this: HTMLCanvasElement,
  ) {
    const known = contexts.get(this) ?? createRecordedContext();
    contexts.set(this, known);
    return known.context as never;
  });
  vi.stubGlobal('requestAnimationFrame', (callback: FrameRequestCallback) => {
    frames.set(++lastFrame, callback);
    return lastFrame;
  });
  vi.stubGlobal('cancelAnimationFrame', (id: number) => frames.delete(id));
  vi.stubGlobal('reportError', (error: unknown) => errors.push(error));
  vi.stubGlobal(
    'ResizeObserver',
    class {
      constructor(changed: () => void) {
        observers.push(changed);
      }
      observe() {}
      disconnect() {
        observers = [];
      }
    },
  );

  return {
    /** Whatever failed behind the callers' backs. */
    errors,
    open(options?: CanvasChartOptions): CanvasChart {
      const container = document.createElement('div');
      document.body.append(container);
      const chart = new CanvasChart(container, { theme: { colors: COLORS }, ...options });
      charts.push(chart);
      return chart;
    },
    /** Gives all open charts another size. */
    resize(width: number, height: number): void {
      Object.assign(size, { width, height });
      for (const changed of [...observers]) changed();
    },
    /** Runs the frames that were asked for; returns how many. */
    runFrame(): number {
      const due = [...frames.values()];
      frames.clear();
      for (const callback of due) callback(performance.now());
      return due.length;
    },
    /** What stands on a chart's layer, or on a canvas beside it. */
    paintedOn(
      chart: CanvasChart,
      layer: 'background' | 'series' | 'interaction' | HTMLCanvasElement,
    ): Painted[] {
      const canvas =
        typeof layer === 'string'
          ? chart.container.querySelector<HTMLCanvasElement>(`[data-layer=${layer}]`)
          : layer;
      return (canvas && contexts.get(canvas)?.painted) ?? [];
    },
    close(): void {
      // A frame that one still waits for would keep the next desk from getting any.
      for (const chart of charts) chart.destroy();
      vi.restoreAllMocks();
      vi.unstubAllGlobals();
      document.body.replaceChildren();
    },
  };
}
