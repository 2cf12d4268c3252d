/*
 * Turns mouse events into changes of the chart: scrolling, zooming, scaling prices and placing the
 * crosshair. An event goes first to the widget concerned, and mostly what that widget does not
 * consume moves the chart. A press is kept from mouse down to mouse up, and drags are measured
 * against it, so the down event has to come before the pressed moves. Hovering, by contrast, looks
 * up the widget under the pointer anew.
 */
import type { Crosshair } from '../bar';
import { WidgetNameConstants } from '../constants';
import type { ChartPointerEvent } from '../eventful';
import { ContentPane } from '../pane/content-pane';
import type { StoreImp } from '../store/store';
import { YAxisWidget } from '../widget/y-axis-widget';
import type { Found } from './find-widget';
import type { Fling } from './fling';
import type { InputHandler } from './input-handler';
import { localTo, type PointerTargets } from './pointer-targets';
import type { Press, Presses } from './presses';
import { resetYAxes, scaleTargetOf, scaleYAxes } from './y-axis-gestures';

export type GesturesNeeds = {
  targets: PointerTargets;
  presses: Presses;
  fling: Fling;
  store: Pick<StoreImp, 'setCrosshair' | 'startScroll' | 'scroll' | 'zoom'>;
  /**
   * Called after a gesture has changed or reset the range of a price axis.
   */
  yAxesScaled: () => void;
  redrawOverlays: () => void;
};
/**
 * Picks the handler's names by their beginning, so the wheel events belong here too.
 */
type MouseEvents = Extract<keyof InputHandler, `${'mouse' | 'pressedMouse'}${string}`>;

const { MAIN, SEPARATOR } = WidgetNameConstants;
/**
 * One full wheel step widens the price range by a twentieth.
 */
const Y_AXIS_WHEEL_FACTOR = 0.05;

/** Whatever took the event hides the crosshair, unless it can be clicked. */
function crosshairAt(
  { widget, pane }: Found,
  consumed: boolean,
  { x, y }: ChartPointerEvent,
): Crosshair | undefined {
  // A consumed event keeps the crosshair when the widget asks for the pointer cursor.
  const staysOn = !consumed || widget?.getForceCursor() === 'pointer';
  return staysOn ? { x, y, paneId: pane?.getId() } : undefined;
}

/** What no drawing or button under the mouse consumes moves the chart, or places the crosshair. */
export function createMouseGestures(needs: GesturesNeeds): Pick<InputHandler, MouseEvents> {
  const { targets, presses, store } = needs;
  // Null between a release and the next press; pressed moves are then ignored.
  let press: Press | null = null;

  return {
    mouseDownEvent(event) {
      // Comes before the press begins, so that a running fling does not scroll against the new
      // drag.
      needs.fling.stop();
      press = presses.begin(event);
    },

    mouseMoveEvent(event) {
      const found = targets.find(event);
      const { pane, widget } = found;
      const local = localTo(found, event);
      // Before the move is dispatched, so a widget hears of the pointer entering before it hears
      // of its move.
      targets.hover(found, local);
      const consumed = widget?.dispatchEvent('mouseMoveEvent', local) ?? false;
      if (!widget || !pane || widget.getName() !== MAIN) {
        store.setCrosshair();
        return;
      }
      widget.setCursor(consumed ? 'pointer' : 'crosshair');
      store.setCrosshair(crosshairAt(found, consumed, local));
    },

    pressedMouseMoveEvent(event) {
      if (!press?.widget) return;
      const { widget, pane } = press;
      if (widget.getName() === SEPARATOR) {
        // The separator gets the chart's places, not places within itself.
        widget.dispatchEvent('pressedMouseMoveEvent', event);
        return;
      }
      // Measured within the pressed widget, so an axis drag goes on when the pointer leaves the
      // axis.
      const local = localTo(press, event);
      if (widget.getName() !== MAIN) {
        presses.dragAxis(press, local);
        return;
      }
      // Outside the pressed area the drag rests. Back inside it catches up, because distances
      // count from the press.
      if (targets.find(event).widget !== widget || !pane) return;
      const consumed = widget.dispatchEvent('pressedMouseMoveEvent', local);
      if (consumed) needs.redrawOverlays();
      else presses.dragMain(press, local);
      store.setCrosshair(crosshairAt(press, consumed, local), { forceInvalidate: true });
    },

    mouseUpEvent(event) {
      // The release goes to the widget that got the press, even if the pointer is elsewhere by
      // now.
      targets.dispatch('mouseUpEvent', press?.widget ? press : targets.find(event), event);
      press = null;
    },

    mouseClickEvent(event) {
      targets.dispatch('mouseClickEvent', targets.find(event), event);
    },

    mouseRightClickEvent(event) {
      const found = targets.find(event);
      if (found.widget?.getName() !== SEPARATOR) targets.dispatch('mouseRightClickEvent', found, event);
    },

    mouseDoubleClickEvent(event) {
      const found = targets.find(event);
      const { pane, widget } = found;
      if (widget?.getName() === MAIN) targets.dispatch('mouseDoubleClickEvent', found, event);
      if (!(widget instanceof YAxisWidget) || !(pane instanceof ContentPane)) return;
      const yAxis = widget.getAxisComponent();
      const target = scaleTargetOf(pane, yAxis);
      // Both are automatic already, so there is nothing to reset or redraw.
      if (target.getAutoCalcTickFlag() && yAxis.getAutoCalcTickFlag()) return;
      resetYAxes(pane, target);
      needs.yAxesScaled();
    },

    mouseLeaveEvent(event) {
      targets.leave(event);
      store.setCrosshair();
    },

    mouseWheelVertEvent(event, step) {
      const found = targets.find(event);
      const { pane, widget } = found;
      if (widget?.getName() === MAIN) {
        store.zoom(step, localTo(found, event), 'main');
        return;
      }
      if (!(widget instanceof YAxisWidget) || !(pane instanceof ContentPane)) return;
      if (!widget.getAxisComponent().scrollZoomEnabled) return;
      const target = scaleTargetOf(pane, widget.getAxisComponent());
      // The base is the present range, so steps build on one another: at step 1 a range of 100
      // becomes 105, then 110.25. A drag scales the range of its press instead.
      scaleYAxes(pane, target, 1 + Y_AXIS_WHEEL_FACTOR * step, target.getRange());
      needs.yAxesScaled();
    },

    mouseWheelHortEvent(_event, distance) {
      // The distance is that of this event alone, while scroll counts from the last start, so a
      // new start precedes it.
      store.startScroll();
      store.scroll(distance);
    },
  };
}
