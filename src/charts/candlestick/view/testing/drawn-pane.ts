/*
 * Fakes just enough of a widget, pane, chart and store for a view to be drawn in a test without a
 * real canvas. `drawnPane` links plain objects to one another, so a view gets from its widget to
 * the store along the usual path. Its `draw` hands the view a fresh recording context and returns
 * the shapes in the order they were painted. The list of actions and the forced cursor belong to
 * the pane, so they carry over from one draw to the next.
 */
import type { AxisTick, YAxis } from '../../axis/axis-contract';
import type { Bar, Crosshair } from '../../bar';
import { PaneIdConstants } from '../../constants';
import type { ChartStore, Indicator, Pane, Widget } from '../../contract';
import { getDefaultStyles } from '../../styles/default-styles';
import type { DeepPartial, Styles } from '../../styles/style-types';
import { merge } from '../../utils/merge';
import { formatBigNumber, formatThousands } from '../../utils/number-text';
import type { View } from '../view';

export type Drawn = { shape: 'text' | 'line' | 'rect'; at: number[]; text?: string; color: string };

/** For tests: a context that remembers what was drawn on it. */
function recordingContext() {
  const drawn: Drawn[] = [];
  // Recorded shapes hold this very array, so a fill and a stroke of one path share their points.
  let path: number[] = [];
  const state = { fillStyle: '', strokeStyle: '', globalCompositeOperation: 'source-over' };
  const context = {
    ...state,
    getTransform: () => ({ a: 1, e: 0, f: 0 }),
    beginPath: () => {
      // A new array, since emptying the old one would also wipe the points of shapes already
      // recorded.
      path = [];
    },
    moveTo: (x: number, y: number) => path.push(x, y),
    lineTo: (x: number, y: number) => path.push(x, y),
    rect: (...at: number[]) => path.push(...at),
    fill: () => drawn.push({ shape: 'rect', at: path, color: context.fillStyle }),
    stroke: () => drawn.push({ shape: 'line', at: path, color: context.strokeStyle }),
    fillRect: (...at: number[]) => drawn.push({ shape: 'rect', at, color: context.fillStyle }),
    fillText: (text: string, ...at: number[]) =>
      drawn.push({ shape: 'text', at, text, color: context.fillStyle }),
  };
  const ignore = () => {};
  // Writes pass through to `context`, where the recording methods read the colours. Reading a name
  // it lacks gives a function that does nothing, so other canvas calls are accepted but return
  // undefined.
  const ctx = new Proxy(context, {
    get: (target, key) => (key in target ? target[key as keyof typeof target] : ignore),
  });
  return { ctx: ctx as unknown as CanvasRenderingContext2D, drawn };
}

type PaneContent = {
  paneId?: string;
  bars?: Bar[];
  indicators?: Indicator[];
  crosshair?: Crosshair;
  styles?: DeepPartial<Styles>;
  locale?: string;
  timeTicks?: AxisTick[];
  isFolded?: boolean;
};

/** A pane of 400 by 200 pixels, with a bar every 10 of them; a value of 100 stands at its top, 0 at its bottom. */
export function drawnPane(content: PaneContent) {
  const { paneId = PaneIdConstants.CANDLE, bars = [], indicators = [], locale = 'en-US' } = content;
  const styles = getDefaultStyles();
  merge(styles, content.styles ?? {});
  const actions: [string, unknown][] = [];
  let forcedCursor: string | null = null;
  // A value of 75 stands at pixel 50, and `convertFromPixel` turns 50 back into 75.
  const toPixel = (value: number) => 200 - value * 2;
  const yAxis = {
    id: 'y',
    inside: false,
    position: 'right',
    toPixels: () => toPixel,
    convertToPixel: toPixel,
    convertFromPixel: (y: number) => (200 - y) / 2,
    isInCandle: () => paneId === PaneIdConstants.CANDLE,
    getRange: () => ({ from: 0, to: 100 }),
  } as unknown as YAxis;
  const last = bars.length - 1;
  const store = {
    getStyles: () => styles,
    getLocale: () => locale,
    getSymbol: () => ({ ticker: 'rb2501', pricePrecision: 1, volumePrecision: 0 }),
    getPeriod: () => ({ type: 'hour', span: 1 }),
    getInnerFormatter: () => ({ formatBigNumber, formatDate: () => '10:00', formatExtendText: () => '' }),
    getThousandsSeparator: () => ({ sign: ',', format: (value: string) => formatThousands(value, ',') }),
    getDecimalFold: () => ({ threshold: 3, format: String }),
    getDataList: () => bars,
    getBarSpace: () => ({ bar: 10, gapBar: 8, halfGapBar: 4 }),
    getVisibleRange: () => ({ from: 0, to: bars.length, realFrom: 0, realTo: bars.length }),
    // Unless a test sets one, the crosshair rests on the last bar and names no pane, so tooltips
    // that follow the cross stay hidden. Without bars there is no `kLineData` either.
    getCrosshair: () => content.crosshair ?? { dataIndex: last, kLineData: bars[last] },
    // Index 3 gives 35, the middle of the slot from 30 to 40.
    dataIndexToCoordinate: (index: number) => index * 10 + 5,
    getIndicatorsByPaneId: () => indicators,
    executeAction: (name: string, data: unknown) => actions.push([name, data]),
  } as unknown as ChartStore;
  const chart = {
    getChartStore: () => store,
    getStyles: () => styles,
    getXAxis: () => ({ getTicks: () => content.timeTicks ?? [] }),
    // Redraws go into the same list as store actions, so a test can check their order too.
    updatePane: () => actions.push(['redraw', paneId]),
  };
  const pane = {
    getId: () => paneId,
    getChart: () => chart,
    isFolded: () => content.isFolded === true,
    getYAxisComponentById: () => yAxis,
    getYAxisWidget: () => null,
  } as unknown as Pane;
  const widget = {
    getPane: () => pane,
    getBounding: () => ({ left: 0, top: 0, right: 0, width: 400, height: 200 }),
    setForceCursor: (cursor: string | null) => {
      forcedCursor = cursor;
    },
  } as unknown as Widget;
  return {
    widget,
    actions,
    getForcedCursor: () => forcedCursor,
    draw(view: View): Drawn[] {
      const { ctx, drawn } = recordingContext();
      view.draw(ctx);
      return drawn;
    },
  };
}
