import type { EChartsCoreOption, EChartsType } from 'echarts/core';
import { getInstanceByDom, init } from 'echarts/core';
import { applyEchartsTooltipSurface, getChartTheme, resolveCssVarsInOptions } from './chart-options';
import { prepareCharts } from './echarts';

type Handler = (...values: never[]) => void;
type Undo = () => void;

export type ChartHostOptions = {
  getElement: () => HTMLElement | null;
  themeName: string;
  observeResize: boolean;
  observeWindowResize: boolean;
};

/** No failure of the chart library may take the view down with it. */
function guard(failure: string, run: () => void): void {
  try {
    run();
  } catch (error) {
    console.error(failure, error);
  }
}

/** At most one run in the next frame, however often it is asked for. */
function createFrameTask(run: () => void) {
  let frame: number | undefined;
  const cancel = () => {
    if (frame !== undefined) cancelAnimationFrame(frame);
    frame = undefined;
  };
  const schedule = () => {
    frame ??= requestAnimationFrame(() => {
      frame = undefined;
      run();
    });
  };
  return { schedule, cancel, isPending: () => frame !== undefined };
}

/** Owns the one chart on an element: makes it as soon as there is room, keeps its size and theme, ends it. */
export function createChartHost({ getElement, ...settings }: ChartHostOptions) {
  let themeName = settings.themeName;
  let appliedTheme: string | undefined;
  let held: EChartsType | undefined;
  let cached: EChartsCoreOption = {};
  let hasRendered = false;
  let observed: HTMLElement | undefined;
  let mayCreateOnResize = false;

  const existing = () => (held?.isDisposed() ? undefined : held);

  const resizing = createFrameTask(() => {
    const chart = mayCreateOnResize ? ensureInstance() : existing();
    mayCreateOnResize = false;
    chart?.resize();
  });
  const themeSync = createFrameTask(() => {
    const chart = existing();
    if (!chart) return;
    if (Object.keys(cached).length > 0) {
      guard('Error re-applying options:', () => applyOptions(chart, { lazyUpdate: true }));
    }
    resizing.schedule();
  });
  const observer = new ResizeObserver(() => resizing.schedule());

  function applyTheme(chart: EChartsType): EChartsType {
    if (appliedTheme !== themeName) {
      guard('Error switching theme:', () => chart.setTheme(getChartTheme(chart.getDom())));
      appliedTheme = themeName;
    }
    return chart;
  }

  function applyOptions(chart: EChartsType, flags: { notMerge?: boolean; lazyUpdate?: boolean }) {
    chart.setOption(resolveCssVarsInOptions(applyEchartsTooltipSurface(cached), chart.getDom()), flags);
    hasRendered = true;
  }

  function disposeInstance(): void {
    themeSync.cancel();
    guard('Error disposing chart:', () => existing()?.dispose());
    held = undefined;
    appliedTheme = undefined;
    hasRendered = false;
  }

  function ensureInstance(): EChartsType | undefined {
    const element = getElement();
    if (!element) return undefined;
    if (settings.observeResize && observed !== element) {
      observer.disconnect();
      observer.observe(element);
      observed = element;
    }
    const own = existing();
    if (own?.getDom() === element) return applyTheme(own);
    if (own) disposeInstance();

    held = getInstanceByDom(element);
    if (!held) {
      if (element.clientWidth === 0 || element.clientHeight === 0) return undefined;
      prepareCharts();
      held = init(element, getChartTheme(element));
      appliedTheme = themeName;
    }
    return applyTheme(held);
  }

  function renderEcharts(options: EChartsCoreOption, clear = false, notMerge = false): void {
    cached = options;
    const chart = ensureInstance();
    if (!chart) return;
    const render = () =>
      guard('Error rendering chart:', () => {
        if (clear) chart.clear();
        applyOptions(chart, { notMerge, lazyUpdate: !clear && !notMerge });
      });
    if (!themeSync.isPending() || !hasRendered) {
      render();
      return;
    }
    // The new options take the place of the old ones that were about to be drawn in the new theme.
    themeSync.cancel();
    requestAnimationFrame(() => {
      if (existing() === chart) render();
    });
  }

  function off(event: string, handler: Handler): void {
    guard('Error removing event:', () => existing()?.off(event, handler as () => void));
  }

  return {
    initCharts: ensureInstance,
    getInstance: ensureInstance,
    renderEcharts,
    resize() {
      mayCreateOnResize = true;
      resizing.schedule();
    },
    dispatchAction(action: { type: string; [field: string]: unknown }) {
      guard('Error dispatching action:', () => existing()?.dispatchAction(action));
    },
    /** Registers nothing while there is no chart. */
    on(event: string, handler: Handler): Undo {
      guard('Error registering event:', () => existing()?.on(event, handler as () => void));
      return () => off(event, handler);
    },
    off,
    disposeInstance,

    /** Starts to follow the window's size; returns the end of everything. */
    start(): Undo {
      const follow = () => resizing.schedule();
      if (settings.observeWindowResize) window.addEventListener('resize', follow);
      return () => {
        window.removeEventListener('resize', follow);
        observer.disconnect();
        observed = undefined;
        resizing.cancel();
        disposeInstance();
      };
    },
    setTheme(name: string) {
      themeName = name;
      if (!ensureInstance()) return;
      themeSync.cancel();
      themeSync.schedule();
    },
  };
}
