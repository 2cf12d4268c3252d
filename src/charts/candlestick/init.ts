import { type ChartImp, createChart } from './chart';
import { registerBuiltInOverlays } from './drawings/overlay-registry';
import { registerBuiltInIndicators } from './indicators/indicator-registry';
import type { ChartOptions } from './options';

registerBuiltInIndicators();
registerBuiltInOverlays();

const ID_ATTRIBUTE = 'candle-chart-id';

const charts = new Map<string, ChartImp>();
let chartBaseId = 1;

const elementOf = (target: HTMLElement | string) =>
  typeof target === 'string' ? document.getElementById(target) : target;

/** The chart in an element: the one already there, whose options stay, or a new one. */
export function init(target: HTMLElement | string, options?: ChartOptions): ChartImp | null {
  const container = elementOf(target);
  if (!container) return null;
  const present = charts.get(container.getAttribute(ID_ATTRIBUTE) ?? '');
  if (present) return present;
  const id = `k_line_chart_${chartBaseId++}`;
  const chart = createChart(id, container, options);
  container.setAttribute(ID_ATTRIBUTE, id);
  charts.set(id, chart);
  return chart;
}

export function dispose(target: ChartImp | HTMLElement | string): void {
  const isElement = typeof target === 'string' || target instanceof HTMLElement;
  const id = isElement ? elementOf(target)?.getAttribute(ID_ATTRIBUTE) : target.id;
  if (!id) return;
  charts.get(id)?.destroy();
  charts.delete(id);
}
