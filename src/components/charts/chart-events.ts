import type { EChartsType } from 'echarts/core';

type Handler = (...values: never[]) => void;

/** No failure of the chart library may take the view down with it. */
export function guard(failure: string, run: () => void): void {
  try {
    run();
  } catch (error) {
    console.error(failure, error);
  }
}

/** Handlers that outlive the chart: they wait for the first one, and go over to the next. */
export function createChartEvents(current: () => EChartsType | undefined) {
  let handlers: { event: string; handler: Handler }[] = [];

  const register = (chart: EChartsType, event: string, handler: Handler) =>
    guard('Error registering event:', () => chart.on(event, handler as () => void));

  /** Without a handler, all of the event. */
  function off(event: string, handler?: Handler): void {
    handlers = handlers.filter((kept) => kept.event !== event || (handler && kept.handler !== handler));
    guard('Error removing event:', () => current()?.off(event, handler as () => void));
  }

  return {
    on(event: string, handler: Handler): () => void {
      handlers.push({ event, handler });
      const chart = current();
      if (chart) register(chart, event, handler);
      return () => off(event, handler);
    },
    off,
    attach(chart: EChartsType): void {
      for (const { event, handler } of handlers) register(chart, event, handler);
    },
  };
}
