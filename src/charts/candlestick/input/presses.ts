/*
 * Starts a press and carries out its drags, for mouse and touch alike. Starting one records where
 * it began and the price ranges of that moment, after the widget has had the chance to consume it.
 * Price ranges and scrolling are then worked out from those starting values, so rounding does not
 * add up over many moves. The time axis is the exception: it zooms by steps and keeps its last
 * ratio in the press.
 */
import type { AxisRange } from '../axis/axis-contract';
import type { XAxisImp } from '../axis/x-axis';
import type { YAxisImp } from '../axis/y-axis';
import type { Coordinate } from '../bar';
import { WidgetNameConstants } from '../constants';
import type { ChartPointerEvent } from '../eventful';
import { ContentPane } from '../pane/content-pane';
import type { StoreImp } from '../store/store';
import { YAxisWidget } from '../widget/y-axis-widget';
import type { Found } from './find-widget';
import { localTo, type PointerTargets } from './pointer-targets';
import { panYAxis, scaleTargetOf, scaleYAxes } from './y-axis-gestures';

/** One press, from its beginning to its end. */
export type Press = Found & {
  /** Within the widget. */
  start: Coordinate;
  /**
   * Both page places are what the axis drags divide by or into to get their ratio.
   */
  fromPageLeft: number;
  fromPageTop: number;
  /** The main area scrolls; not when a drawing took the press. */
  scrolls: boolean;
  /**
   * Ranges as they were at the press; an axis that is missing here is not moved by it.
   */
  ranges: Map<YAxisImp, AxisRange>;
  xAxisRatio: number;
};

type PressesNeeds = {
  targets: PointerTargets;
  store: Pick<StoreImp, 'startScroll' | 'scroll' | 'zoom'>;
  getXAxis: () => XAxisImp;
  yAxesScaled: () => void;
  redrawOverlays: () => void;
};
export type Presses = ReturnType<typeof createPresses>;

/**
 * Turns a change of ratio into zoom steps: 0.1 more is one step.
 */
const X_AXIS_DRAG_FACTOR = 10;

/** The ranges that a press there may move or scale. */
function rangesOf({ pane, widget }: Found, scrolls: boolean): Press['ranges'] {
  const ranges: Press['ranges'] = new Map();
  if (!(pane instanceof ContentPane)) return ranges;
  if (scrolls) {
    for (const yAxis of pane.getYAxisComponents()) {
      // An automatic axis is left out, so a drag of the main area does not shift its prices.
      if (!yAxis.getAutoCalcTickFlag()) ranges.set(yAxis, yAxis.getRange());
    }
  }
  if (widget instanceof YAxisWidget) {
    const target = scaleTargetOf(pane, widget.getAxisComponent());
    // Here an automatic axis is taken too, since dragging it is how it gets scaled by hand.
    ranges.set(target, target.getRange());
  }
  return ranges;
}

/** What moves with a pointer that is pressed: the bars and their prices, or an axis. */
export function createPresses({ targets, store, getXAxis, yAxesScaled, redrawOverlays }: PressesNeeds) {
  function dragXAxis(press: Press, event: ChartPointerEvent): void {
    if (!getXAxis().scrollZoomEnabled) return;
    const ratio = press.fromPageLeft / event.fromPageLeft;
    // Past the window's left edge there is no ratio to speak of.
    if (!(ratio > 0) || !Number.isFinite(ratio)) return;
    // Pressed at 400 and moved to 320 the ratio is 1.25, so the step is (1.25 - 1) * 10 = 2.5.
    // Moving left widens the bars.
    const step = (ratio - press.xAxisRatio) * X_AXIS_DRAG_FACTOR;
    // Keeping the ratio makes the next step count just what was added since; otherwise the whole
    // distance would be zoomed again at each move.
    press.xAxisRatio = ratio;
    store.zoom(step, press.start, 'xAxis');
  }

  function dragYAxis({ widget, pane, fromPageTop, ranges }: Press, event: ChartPointerEvent): void {
    // The place of the press is the divisor below, so it has to be above zero.
    if (!(widget instanceof YAxisWidget) || !(pane instanceof ContentPane) || fromPageTop <= 0) return;
    const yAxis = widget.getAxisComponent();
    const target = scaleTargetOf(pane, yAxis);
    const range = ranges.get(target);
    if (!range || !yAxis.scrollZoomEnabled) return;
    event.preventDefault?.();
    // From 200 down to 260 the factor is 1.3, applied to the range of the press and not to the
    // present one.
    scaleYAxes(pane, target, event.fromPageTop / fromPageTop, range);
    yAxesScaled();
  }

  return {
    begin(event: ChartPointerEvent): Press {
      const found = targets.find(event);
      const { widget } = found;
      const local = localTo(found, event);
      const { fromPageLeft, fromPageTop } = event;
      // The widget comes first: when a drawing consumes the press, the main area will not scroll.
      const consumed = widget?.dispatchEvent('mouseDownEvent', local) ?? false;
      const scrolls = widget?.getName() === WidgetNameConstants.MAIN && !consumed;
      const ranges = rangesOf(found, scrolls);
      // Sets the point that the distances given to scroll count from, so it must precede the first
      // drag.
      if (scrolls) store.startScroll();
      else if (consumed) redrawOverlays();
      const start = { x: local.x, y: local.y };
      return { ...found, start, fromPageLeft, fromPageTop, scrolls, ranges, xAxisRatio: 1 };
    },

    dragMain({ scrolls, ranges, start, widget }: Press, event: ChartPointerEvent): void {
      if (!scrolls || !widget) return;
      const { height } = widget.getBounding();
      for (const [yAxis, range] of ranges) {
        // Asked again at each move, because the axis may have gone back to automatic since the
        // press.
        if (yAxis.getAutoCalcTickFlag() || !yAxis.scrollZoomEnabled) continue;
        event.preventDefault?.();
        panYAxis(yAxis, event.y - start.y, height, range);
        yAxesScaled();
      }
      // The whole distance since the press, not since the last move.
      store.scroll(event.x - start.x);
    },

    dragAxis(press: Press, event: ChartPointerEvent): void {
      // The widget may consume the drag itself; the axis is then left unscaled.
      if (press.widget?.dispatchEvent('pressedMouseMoveEvent', event)) redrawOverlays();
      else if (press.widget?.getName() === WidgetNameConstants.X_AXIS) dragXAxis(press, event);
      else dragYAxis(press, event);
    },
  };
}
