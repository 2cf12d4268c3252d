import type { Coordinate } from '../bar';
import { WidgetNameConstants } from '../constants';
import type { ChartPointerEvent } from '../event-node';
import type { DrawPane } from '../pane/pane';
import { EventHandlerImp } from './event-handler';
import { startFling } from './fling';
import { handleHotkey } from './hotkeys';
import type { InputHandler } from './input-handler';
import { isKeyTarget, offerKeys } from './key-target';
import { localTo, MouseGestures, type SteeredChart } from './mouse-gestures';

const { MAIN, SEPARATOR } = WidgetNameConstants;
const PINCH_FACTOR = 5;
const TOUCH_MIN_RADIUS = 10;

/** Steers a chart by mouse, fingers and keys. A tap places a crosshair that stays until the next. */
export class EventRouter extends MouseGestures implements InputHandler {
  readonly #input: EventHandlerImp;
  readonly #keyDown: (event: KeyboardEvent) => void;
  #touchStartTime = 0;
  #touchCoordinate: Coordinate | null = null;
  #touchCancelCrosshair = false;
  #touchZoomed = false;
  #pinchScale = 1;

  constructor(container: HTMLElement, chart: SteeredChart) {
    super(chart);
    this.#input = new EventHandlerImp(container, this);
    this.#keyDown = (event) => {
      if (isKeyTarget(container)) handleHotkey(chart, event);
    };
    offerKeys(container);
    document.addEventListener('keydown', this.#keyDown);
  }

  destroy(): void {
    this.stopFlingScroll();
    document.removeEventListener('keydown', this.#keyDown);
    this.#input.destroy();
  }

  touchStartEvent(event: ChartPointerEvent): void {
    event.preventDefault?.();
    this.stopFlingScroll();
    this.#touchStartTime = performance.now();
    const found = this.find(event);
    if (found.widget?.getName() === SEPARATOR) return;
    const { widget, scrolls, start, pane } = this.startPress(event);
    if (widget?.getName() !== MAIN || !pane) return;
    if (!scrolls) {
      this.#cancelTouchCrosshair();
      this.redrawOverlays();
      return;
    }
    this.#touchZoomed = false;
    const standing = this.#touchCoordinate;
    if (!standing) return;
    if (Math.hypot(start.x - standing.x, start.y - standing.y) < TOUCH_MIN_RADIUS) {
      this.#placeTouchCrosshair(start, pane);
    } else {
      this.#cancelTouchCrosshair();
      this.redrawOverlays();
    }
  }

  touchMoveEvent(event: ChartPointerEvent): void {
    const found = this.find(event);
    const { widget, pane } = found;
    const press = this.press;
    if (!widget || !pane || !press || widget.getName() === SEPARATOR) return;
    const local = localTo(found, event);
    event.preventDefault?.();
    if (widget.getName() !== MAIN) {
      if (press.widget === widget) this.dragAxis(press, local);
    } else if (widget.dispatchEvent('pressedMouseMoveEvent', local)) {
      this.store.setCrosshair(undefined, { notInvalidate: true });
      this.redrawOverlays();
    } else if (this.#touchCoordinate) this.#placeTouchCrosshair(local, pane);
    else this.dragMain(press, local);
  }

  touchEndEvent(event: ChartPointerEvent): void {
    const found = this.find(event);
    const press = this.press;
    this.press = null;
    if (!found.widget || found.widget.getName() === SEPARATOR) return;
    this.dispatch('mouseUpEvent', found, event);
    if (found.widget.getName() !== MAIN || !press?.scrolls || this.#touchCoordinate) return;
    const distance = localTo(found, event).x - press.start.x;
    this.stopFling = startFling(this.store, distance, performance.now() - this.#touchStartTime);
  }

  touchCancelEvent(event: ChartPointerEvent): void {
    this.dispatch('mouseUpEvent', this.find(event), event);
    this.press = null;
    this.#touchCoordinate = null;
    this.#touchCancelCrosshair = false;
    this.#touchZoomed = false;
    this.store.setCrosshair();
  }

  tapEvent(event: ChartPointerEvent): void {
    const found = this.find(event);
    const consumed = this.dispatch('mouseClickEvent', found, event);
    if (found.widget?.getName() !== MAIN || !found.pane) return;
    if (consumed) {
      this.#cancelTouchCrosshair();
      return;
    }
    if (!this.#touchCancelCrosshair && !this.#touchZoomed) {
      this.#placeTouchCrosshair(localTo(found, event), found.pane);
    }
    this.#touchCancelCrosshair = false;
  }

  doubleTapEvent(event: ChartPointerEvent): void {
    this.mouseDoubleClickEvent(event);
  }

  longTapEvent(event: ChartPointerEvent): void {
    const found = this.find(event);
    if (found.widget?.getName() === MAIN && found.pane) {
      this.#placeTouchCrosshair(localTo(found, event), found.pane);
    }
  }

  pinchStartEvent(): void {
    this.#touchZoomed = true;
    this.#pinchScale = 1;
  }

  pinchEvent(event: ChartPointerEvent, scale: number): void {
    const found = this.find(event);
    if (found.widget?.getName() !== MAIN) return;
    const step = (scale - this.#pinchScale) * PINCH_FACTOR;
    this.#pinchScale = scale;
    this.store.zoom(step, localTo(found, event), 'main');
  }

  #placeTouchCrosshair({ x, y }: Coordinate, pane: DrawPane): void {
    this.#touchCoordinate = { x, y };
    this.store.setCrosshair({ x, y, paneId: pane.getId() });
  }

  #cancelTouchCrosshair(): void {
    this.#touchCoordinate = null;
    this.#touchCancelCrosshair = true;
    this.store.setCrosshair(undefined, { notInvalidate: true });
  }
}
