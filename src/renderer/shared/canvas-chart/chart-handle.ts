import type { FinancialCanvasChart } from '@/charts/canvas/financial/financial-canvas-chart';

const nothing = () => {};
const none = () => null;
const unsubscribed = () => nothing;
const reading = { get: none, subscribe: unsubscribed };

/** What a chart would answer that isn't there. */
const ANSWERS: Record<string, unknown> = {
  isAtRealtime: () => false,
  getTheme: none,
  getPriceRange: none,
  getMetrics: none,
  getAutoScale: () => true,
  legendItems: () => [],
  listManagedLastValueMarkers: () => [],
  layout: reading,
  insight: reading,
  extensions: {
    attach: unsubscribed,
    detach: nothing,
    get: () => undefined,
    list: () => [],
    subscribeHit: unsubscribed,
  },
  applyCandleDelta: () => 'noop',
};

/** One handle for the life of a component: it forwards to the chart of the moment, and does nothing without one. */
export function createRefProxy(getChart: () => FinancialCanvasChart | undefined): FinancialCanvasChart {
  return new Proxy({} as FinancialCanvasChart, {
    get(_, name) {
      // Nobody may wait for it as if it were a promise.
      if (typeof name !== 'string' || name === 'then') return undefined;
      const chart = getChart();
      if (chart) {
        const member: unknown = Reflect.get(chart, name, chart);
        return typeof member === 'function' ? member.bind(chart) : member;
      }
      return ANSWERS[name] ?? (name.startsWith('subscribe') ? unsubscribed : nothing);
    },
  });
}
