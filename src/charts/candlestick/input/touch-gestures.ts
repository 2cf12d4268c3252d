/*
 * Turns touches into scrolling, zooming and a crosshair that stays. With no crosshair standing, a
 * finger on the main area drags the chart and may end in a fling; with one standing near the
 * finger, the same movement leads the crosshair. The start of a touch decides between the two, and
 * the later move, end and tap events read the state it left. A release comes before its tap, so
 * the tap cannot rely on the press.
 */
import type { Coordinate } from '../bar';
import { WidgetNameConstants } from '../constants';
import type { DrawPane } from '../pane/pane';
import type { InputHandler } from './input-handler';
import type { GesturesNeeds } from './mouse-gestures';
import { localTo } from './pointer-targets';
import type { Press } from './presses';

type TouchEvents = Extract<keyof InputHandler, `${'touch' | 'tap' | 'longTap' | 'pinch'}${string}`>;

const { MAIN, SEPARATOR } = WidgetNameConstants;
/**
 * A scale that grows from 1 to 1.2 gives one zoom step.
 */
const PINCH_FACTOR = 5;
/**
 * How near to the standing crosshair a touch must begin to lead it.
 */
const TOUCH_MIN_RADIUS = 10;

/** Fingers scroll and zoom the chart. A tap places a crosshair that stays until the next. */
export function createTouchGestures(
  needs: Omit<GesturesNeeds, 'yAxesScaled'>,
): Pick<InputHandler, TouchEvents> {
  const { targets, presses, fling, store, redrawOverlays } = needs;
  let press: Press | null = null;
  let startTime = 0;
  // The crosshair's place within the main widget, or null when none stands. It decides whether a
  // drag leads or scrolls.
  let standing: Coordinate | null = null;
  /** The touch that took the crosshair away places no new one. */
  let tookCrosshair = false;
  // Keeps a tap from placing a crosshair after a pinch, until a new touch on the main area begins.
  let zoomed = false;
  let pinchScale = 1;

  function placeCrosshair({ x, y }: Coordinate, pane: DrawPane): void {
    standing = { x, y };
    store.setCrosshair({ x, y, paneId: pane.getId() });
  }

  function takeCrosshair(): void {
    standing = null;
    tookCrosshair = true;
    // The callers see to the redraw: touchStartEvent asks for it next, and in tapEvent the
    // dispatch has done so.
    store.setCrosshair(undefined, { notInvalidate: true });
  }

  return {
    touchStartEvent(event) {
      event.preventDefault?.();
      fling.stop();
      startTime = performance.now();
      if (targets.find(event).widget?.getName() === SEPARATOR) return;
      press = presses.begin(event);
      const { widget, scrolls, start, pane } = press;
      if (widget?.getName() !== MAIN || !pane) return;
      if (scrolls) {
        zoomed = false;
        if (!standing) return;
        // A crosshair at 300, 200 is kept by a touch at 304, 200, 4 away, and jumps to the finger.
        // At 10 or more it is taken away.
        if (Math.hypot(start.x - standing.x, start.y - standing.y) < TOUCH_MIN_RADIUS) {
          placeCrosshair(start, pane);
          return;
        }
      }
      // Reached when a drawing consumed the touch, or when it began too far from the crosshair.
      takeCrosshair();
      redrawOverlays();
    },

    touchMoveEvent(event) {
      const found = targets.find(event);
      const { widget, pane } = found;
      if (!widget || !pane || !press || widget.getName() === SEPARATOR) return;
      const local = localTo(found, event);
      event.preventDefault?.();
      if (widget.getName() !== MAIN) {
        // An axis is scaled just while the finger is over the one it pressed.
        if (press.widget === widget) presses.dragAxis(press, local);
      } else if (widget.dispatchEvent('pressedMouseMoveEvent', local)) {
        // Hides the crosshair while a drawing is dragged but leaves its standing place as it is.
        store.setCrosshair(undefined, { notInvalidate: true });
        redrawOverlays();
      } else if (standing) placeCrosshair(local, pane);
      else presses.dragMain(press, local);
    },

    touchEndEvent(event) {
      const found = targets.find(event);
      // Kept aside because the press is cleared before the early returns, while the fling still
      // needs its start.
      const ended = press;
      press = null;
      if (!found.widget || found.widget.getName() === SEPARATOR) return;
      targets.dispatch('mouseUpEvent', found, event);
      // No fling after leading a crosshair, nor after a drawing took the press.
      if (found.widget.getName() !== MAIN || !ended?.scrolls || standing) return;
      // The distance and the milliseconds of the whole touch, from which the fling gets its speed.
      fling.start(localTo(found, event).x - ended.start.x, performance.now() - startTime);
    },

    touchCancelEvent(event) {
      targets.dispatch('mouseUpEvent', targets.find(event), event);
      press = null;
      standing = null;
      tookCrosshair = false;
      zoomed = false;
      store.setCrosshair();
    },

    tapEvent(event) {
      const found = targets.find(event);
      const consumed = targets.dispatch('mouseClickEvent', found, event);
      if (found.widget?.getName() !== MAIN || !found.pane) return;
      if (consumed) {
        takeCrosshair();
        return;
      }
      // Without this test the tap that dismisses a crosshair would put one back at once.
      if (!tookCrosshair && !zoomed) placeCrosshair(localTo(found, event), found.pane);
      tookCrosshair = false;
    },

    longTapEvent(event) {
      const found = targets.find(event);
      // Places one even where a tap would not; as it then stands, moving the held finger leads it.
      if (found.widget?.getName() === MAIN && found.pane) placeCrosshair(localTo(found, event), found.pane);
    },

    pinchStartEvent() {
      zoomed = true;
      // Matches the first scale of a pinch, so its first step begins at zero.
      pinchScale = 1;
    },

    pinchEvent(event, scale) {
      const found = targets.find(event);
      if (found.widget?.getName() !== MAIN) return;
      // The scale counts from the beginning of the pinch, so the last one is subtracted: 1.2 gives
      // a step of 1, and 1.3 after it gives 0.5.
      const step = (scale - pinchScale) * PINCH_FACTOR;
      pinchScale = scale;
      store.zoom(step, localTo(found, event), 'main');
    },
  };
}
