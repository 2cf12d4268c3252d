import type { ChartGeometry, ChartPlan } from './scene/chart-geometry';
import type { PaneControls } from './scene/panes';

type Box = { x: number; y: number; width: number; height: number };
type PanePlace = ReturnType<PaneControls['marksOf']> & { plot: Box; separator?: Box };

export type ChartLayout = {
  width: number;
  height: number;
  plot: Box;
  timeAxis: Box;
  leftPriceAxis: Box;
  rightPriceAxis: Box;
  panes: PanePlace[];
};

/** Where everything stands, in the chart's pixels. */
export function readChartLayout(plan: ChartPlan, geometry: ChartGeometry, panes: PaneControls): ChartLayout {
  const { width, height, plotLeft, plotWidth, plotHeight, timeAxisHeight } = plan;
  const box = (x: number, y: number, boxWidth: number, boxHeight: number): Box => ({
    x,
    y,
    width: boxWidth,
    height: boxHeight,
  });
  const layouts = geometry.paneLayouts();
  return {
    width,
    height,
    plot: box(plotLeft, 0, plotWidth, plotHeight),
    timeAxis: box(plotLeft, plotHeight, plotWidth, timeAxisHeight),
    leftPriceAxis: box(0, 0, plan.leftAxisWidth, plotHeight),
    rightPriceAxis: box(plotLeft + plotWidth, 0, plan.rightAxisWidth, plotHeight),
    panes: layouts.map(({ pane, top, height: paneHeight }, at) => ({
      ...panes.marksOf(pane.id),
      plot: box(plotLeft, top, plotWidth, paneHeight),
      ...(at < layouts.length - 1 ? { separator: box(plotLeft, top + paneHeight, plotWidth, 1) } : undefined),
    })),
  };
}
