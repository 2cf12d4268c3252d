import type { EChartsCoreOption, EChartsType } from 'echarts/core';
import { getInstanceByDom, init } from 'echarts/core';
import { watchPixelRatio } from '@/charts/surface/pixel-ratio';
import { createChartEvents, guard } from './chart-events';
import { applyEchartsTooltipSurface, getChartTheme, resolveCssVarsInOptions } from './chart-options';
import { createChartPlace } from './chart-place';
import { prepareCharts } from './echarts';
import { createFrameTask } from './frame-task';
import { createKeptTip } from './kept-tip';
import { createNearViewTask } from './near-view-task';

type Undo = () => void;

export type ChartHostOptions = {
  getElement: () => HTMLElement | null;
  themeName: string;
  observeResize: boolean;
  observeWindowResize: boolean;
  /** Draw only within so many pixels of the view, and in turn with other such charts. For pages full of them. */
  drawWithin?: number;
};

/** Owns the one chart on an element: makes it as soon as there is room, keeps its size and theme, ends it. */
export function createChartHost({ getElement, drawWithin, ...settings }: ChartHostOptions) {
  let themeName = settings.themeName;
  let appliedTheme: string | undefined;
  let held: EChartsType | undefined;
  let tip: ReturnType<typeof createKeptTip> | undefined;
  let stopWatching: Undo | undefined;
  let observed: HTMLElement | undefined;

  let cached: EChartsCoreOption = {};
  /** How the cached options are to be drawn; undefined once they are. */
  let undrawn: { clear: boolean; notMerge: boolean } | undefined;
  let isThemeNew = false;
  let hasRendered = false;
  let mayCreate = false;

  const existing = () => (held?.isDisposed() ? undefined : held);
  const events = createChartEvents(existing);
  const upkeep =
    drawWithin === undefined ? createFrameTask(update) : createNearViewTask(getElement, drawWithin, update);
  const place = createChartPlace();
  const align = () => {
    const chart = existing();
    if (chart) place.align(chart);
  };
  // The page is laid out just then: nothing is cheaper to measure.
  const observer = new ResizeObserver(() => {
    align();
    upkeep.schedule();
  });

  /** Brings the chart up to date with all that was asked for since the last time. */
  function update(): void {
    const known = existing();
    const chart = mayCreate || undrawn ? ensureInstance() : known;
    mayCreate = false;
    isThemeNew = false;
    if (!chart) return;
    // A new one has just taken its size; to ask for it again would lay out the page once more.
    if (chart === known) place.fit(chart);
    if (undrawn) draw(chart, undrawn);
  }

  function draw(chart: EChartsType, { clear, notMerge }: NonNullable<typeof undrawn>): void {
    undrawn = undefined;
    guard('Error rendering chart:', () => {
      if (clear) chart.clear();
      const options = resolveCssVarsInOptions(applyEchartsTooltipSurface(cached), chart.getDom());
      // A chart that waited for its turn uses it.
      chart.setOption(options, { notMerge, lazyUpdate: !clear && !notMerge && drawWithin === undefined });
      if (clear || notMerge) tip?.showAgain();
      hasRendered = true;
    });
  }

  function drawAgain(): void {
    if (Object.keys(cached).length > 0) undrawn ??= { clear: false, notMerge: false };
    upkeep.schedule();
  }

  function applyTheme(chart: EChartsType): EChartsType {
    if (appliedTheme !== themeName) {
      guard('Error switching theme:', () => chart.setTheme(getChartTheme(chart.getDom())));
      appliedTheme = themeName;
    }
    return chart;
  }

  function disposeInstance(): void {
    undrawn = undefined;
    isThemeNew = false;
    stopWatching?.();
    stopWatching = undefined;
    guard('Error disposing chart:', () => existing()?.dispose());
    held = undefined;
    tip = undefined;
    appliedTheme = undefined;
    hasRendered = false;
  }

  function create(element: HTMLElement): EChartsType {
    prepareCharts();
    const chart = init(element, getChartTheme(element), place.measure(element));
    if (observed) {
      // Whoever is observed anew is told of once more, and so the new chart is laid on the screen's pixels.
      observer.unobserve(element);
      observer.observe(element);
    }
    appliedTheme = themeName;
    tip = createKeptTip(chart);
    // The library fixes the ratio when it makes a chart.
    const stopWatchingRatio = watchPixelRatio(element, () => {
      disposeInstance();
      drawAgain();
    });
    // What is moved on its desk keeps its size, but not its place among the screen's pixels.
    element.addEventListener('pointerenter', align);
    stopWatching = () => {
      stopWatchingRatio();
      element.removeEventListener('pointerenter', align);
    };
    return chart;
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
    if (own) {
      const waiting = undrawn;
      disposeInstance();
      undrawn = waiting;
    }

    held = getInstanceByDom(element);
    if (!held) {
      if (element.clientWidth === 0 || element.clientHeight === 0) return undefined;
      held = create(element);
    }
    events.attach(held);
    return applyTheme(held);
  }

  return {
    initCharts: ensureInstance,
    getInstance: ensureInstance,
    /** Draws as soon as the element has a size. */
    renderEcharts(options: EChartsCoreOption, clear = false, notMerge = false): void {
      cached = options;
      undrawn = { clear: clear || !!undrawn?.clear, notMerge: notMerge || !!undrawn?.notMerge };
      // In the next frame the chart is drawn in its new theme anyway.
      if (drawWithin !== undefined || (isThemeNew && hasRendered)) upkeep.schedule();
      else update();
    },
    resize(): void {
      mayCreate = true;
      upkeep.schedule();
    },
    dispatchAction(action: { type: string; [field: string]: unknown }): void {
      if (action.type === 'hideTip') tip?.forget();
      guard('Error dispatching action:', () => existing()?.dispatchAction(action));
    },
    on: events.on,
    off: events.off,
    disposeInstance,

    /** Starts to follow the window's size; returns the end of everything. */
    start(): Undo {
      if (settings.observeWindowResize) window.addEventListener('resize', upkeep.schedule);
      return () => {
        window.removeEventListener('resize', upkeep.schedule);
        observer.disconnect();
        observed = undefined;
        upkeep.cancel();
        disposeInstance();
      };
    },
    setTheme(name: string): void {
      themeName = name;
      if (drawWithin === undefined && !ensureInstance()) return;
      isThemeNew = true;
      drawAgain();
    },
  };
}
