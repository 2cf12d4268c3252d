import { PaneIdConstants, UpdateLevel, Y_AXIS_ID_PREFIX } from './constants';
import { createConversion } from './controls/conversion';
import { createDrawingControls } from './controls/drawings';
import { createIndicatorControls } from './controls/indicators';
import { createMovement } from './controls/movement';
import { createPaneControls } from './controls/panes';
import { createPictures } from './controls/picture';
import { createReports } from './controls/reports';
import { createSeriesControls } from './controls/series';
import { createSettingControls } from './controls/settings';
import { createViewControls } from './controls/view';
import { createYAxisControls } from './controls/y-axes';
import { routeEvents } from './input/event-router';
import { createFling } from './input/fling';
import { createChartBox } from './layout/chart-box';
import { ChartLayout } from './layout/chart-layout';
import { fitToBox } from './layout/fit-to-box';
import { PaneStack } from './layout/pane-stack';
import { createRedraw } from './layout/redraw';
import { RELAYOUT_ALL } from './layout/relayout';
import type { ChartOptions } from './options';
import type { ChartFrame } from './pane/chart-frame';
import { XAxisPane } from './pane/x-axis-pane';
import { createStore } from './store/store';
import { createId } from './utils/create-id';

/** A candlestick chart in an element, put together from its parts. */
export function createChart(id: string, container: HTMLElement, options: ChartOptions = {}) {
  const { element: root, host } = createChartBox(container);

  // What panes, indicators and drawings see of the chart; they ask only when the parts below are there.
  const frame: ChartFrame = {
    id,
    getChartStore: () => store,
    getStyles: () => store.getStyles(),
    getSymbol: () => store.getSymbol(),
    getIndicators: (filter = {}) => store.getIndicatorsByFilter(filter),
    getXAxis: () => xAxisPane.getXAxisComponent(),
    getDrawPaneById: (paneId) => stack.find(paneId),
    getPixelGrid: () => host.pixels,
    layout: (flags) => redraw.layout(flags),
    updatePane: (level, paneId) => redraw.updatePane(level, paneId),
  };

  const store = createStore(frame, options);
  const { pane, yAxis } = store.getLayoutOptions();
  const xAxisPane = new XAxisPane(
    frame,
    { ...pane, id: PaneIdConstants.X_AXIS, order: Number.MAX_SAFE_INTEGER },
    store,
  );
  const stack = new PaneStack({ chart: frame, root, xAxisPane });
  const arrangement = new ChartLayout({ stack, store });
  const { size } = arrangement;
  const redraw = createRedraw({
    stack,
    runLayout: (flags) => arrangement.run(flags),
    laidOut: () => store.executeAction('onLayout', undefined),
  });
  const { layout, updatePane } = redraw;

  stack
    .add({ ...pane, id: PaneIdConstants.CANDLE })
    .createOrOverrideYAxis({ ...yAxis, id: createId(Y_AXIS_ID_PREFIX) });
  Object.assign(size, host.size);
  arrangement.run({ ...RELAYOUT_ALL, sort: true });
  const { resize, endFit } = fitToBox({ host, size, layout, updatePane });

  const fling = createFling(store);
  const { provideIndicatorYAxis, removeOrphanYAxes, resetYAxes, ...yAxes } = createYAxisControls({
    stack,
    store,
    layout,
  });
  const movement = createMovement({ store, stopFling: fling.stop });
  const endInput = routeEvents({
    root,
    store,
    movement,
    areas: stack,
    fling,
    getXAxis: () => xAxisPane.getXAxisComponent(),
    layout,
    redrawOverlays: () => updatePane(UpdateLevel.Overlay),
  });

  return {
    ...frame,
    ...createSeriesControls({ store, resetYAxes }),
    ...createSettingControls({ store, xAxisPane, layout }),
    ...createViewControls({ store }),
    ...movement,
    ...createPaneControls({ root, size, stack, layout }),
    ...yAxes,
    ...createIndicatorControls({ stack, store, layout, provideIndicatorYAxis, removeOrphanYAxes }),
    ...createDrawingControls({ stack, store }),
    ...createConversion({ stack, store }),
    ...createReports({ store }),
    ...createPictures({ stack, size, pixels: host.pixels }),
    getContainer: () => container,
    resize,

    destroy(): void {
      endInput();
      redraw.endRedraw();
      endFit();
      stack.destroy();
      store.destroy();
      root.remove();
    },
  };
}

export type ChartImp = ReturnType<typeof createChart>;
