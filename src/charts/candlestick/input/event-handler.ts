import { wheelSpeedAdjustment } from '@/charts/surface/wheel';
import { clamp } from '@/shared-core/format/numbers';
import { pointIn, scaledPageOf } from '@/ui/page-scale';
import type { ChartPointerEvent } from '../eventful';
import type { InputHandler } from './input-handler';
import { TouchInput } from './touch-input';

/** Controls laid into a pane carry it: what happens on them is not the chart's. */
export const CHART_CONTROL_ATTRIBUTE = 'data-chart-control';

const CLICK_REACH = 5;
const DOUBLE_CLICK_MS = 500;
const WHEEL_STEP_PX = 100;

const isOnControl = ({ target }: Event) =>
  target instanceof Element && target.closest(`[${CHART_CONTROL_ATTRIBUTE}]`) !== null;

const isNear = (one: ChartPointerEvent, other: ChartPointerEvent) =>
  Math.hypot(one.x - other.x, one.y - other.y) <= CLICK_REACH;

/** Turns the browser's events into what the hands do. */
export class EventHandlerImp {
  readonly #root: HTMLElement;
  readonly #handler: InputHandler;
  readonly #touch: TouchInput;
  readonly #listening = new AbortController();
  #press: { pointerId: number; at: ChartPointerEvent; moved: boolean } | null = null;
  #lastClick: { at: ChartPointerEvent; time: number } | null = null;

  constructor(root: HTMLElement, handler: InputHandler) {
    this.#root = root;
    this.#handler = handler;
    this.#touch = new TouchInput(handler);
    const { signal } = this.#listening;
    const listen = <Name extends keyof HTMLElementEventMap>(
      name: Name,
      listener: (event: HTMLElementEventMap[Name]) => void,
    ) => root.addEventListener(name, listener, { signal, passive: false });
    listen('pointerdown', (event) => this.#pointerDown(event));
    listen('pointermove', (event) => this.#pointerMove(event));
    listen('pointerup', (event) => this.#pointerUp(event));
    listen('pointercancel', (event) => this.#pointerCancel(event));
    // A press whose end nobody reports, as when the window loses the pointer.
    listen('lostpointercapture', (event) => this.#release(event));
    listen('pointerleave', (event) => {
      if (event.pointerType !== 'touch' && !this.#press) handler.mouseLeaveEvent(this.#read(event));
    });
    listen('contextmenu', (event) => {
      if (isOnControl(event)) return;
      event.preventDefault();
      handler.mouseRightClickEvent(this.#read(event));
    });
    listen('wheel', (event) => this.#wheel(event));
  }

  destroy(): void {
    this.#listening.abort();
    this.#touch.destroy();
  }

  #read(event: MouseEvent): ChartPointerEvent {
    const { x, y } = pointIn(this.#root, event);
    const onPage = pointIn(scaledPageOf(this.#root) ?? document.documentElement, event);
    return {
      x,
      y,
      fromPageLeft: onPage.x,
      fromPageTop: onPage.y,
      preventDefault: () => event.preventDefault(),
    };
  }

  #pointerDown(event: PointerEvent): void {
    if (isOnControl(event)) return;
    // A drag goes on outside the chart; captured by its own part it keeps that part's cursor.
    if (event.target instanceof Element) event.target.setPointerCapture(event.pointerId);
    if (event.pointerType === 'touch') {
      this.#touch.down(event.pointerId, this.#read(event));
      return;
    }
    if (event.button !== 0 || this.#press) return;
    const at = this.#read(event);
    this.#press = { pointerId: event.pointerId, at, moved: false };
    this.#handler.mouseDownEvent(at);
  }

  #pointerMove(event: PointerEvent): void {
    if (event.pointerType === 'touch') {
      this.#touch.move(event.pointerId, this.#read(event));
      return;
    }
    const press = this.#press;
    if (!press) {
      const at = this.#read(event);
      if (isOnControl(event)) this.#handler.mouseLeaveEvent(at);
      else this.#handler.mouseMoveEvent(at);
      return;
    }
    const at = this.#read(event);
    if (!press.moved && isNear(press.at, at)) return;
    press.moved = true;
    this.#handler.pressedMouseMoveEvent(at);
  }

  #pointerUp(event: PointerEvent): void {
    if (event.pointerType === 'touch') {
      this.#touch.up(event.pointerId, this.#read(event));
      return;
    }
    if (event.button === 0) this.#release(event);
  }

  #pointerCancel(event: PointerEvent): void {
    if (event.pointerType === 'touch') this.#touch.cancel(event.pointerId, this.#read(event));
    else this.#release(event);
  }

  #release(event: PointerEvent): void {
    const press = this.#press;
    if (press?.pointerId !== event.pointerId) return;
    this.#press = null;
    const at = this.#read(event);
    this.#handler.mouseUpEvent(at);
    if (press.moved || event.type !== 'pointerup') return;
    const last = this.#lastClick;
    const isSecond = last && event.timeStamp - last.time <= DOUBLE_CLICK_MS && isNear(last.at, at);
    this.#lastClick = isSecond ? null : { at, time: event.timeStamp };
    if (isSecond) this.#handler.mouseDoubleClickEvent(at);
    else this.#handler.mouseClickEvent(at);
  }

  #wheel(event: WheelEvent): void {
    if (isOnControl(event)) return;
    // The page behind must neither scroll nor zoom.
    event.preventDefault();
    const speed = wheelSpeedAdjustment(event);
    const across = event.deltaX * speed;
    const down = event.deltaY * speed;
    const at = this.#read(event);
    if (Math.abs(across) > Math.abs(down)) this.#handler.mouseWheelHortEvent(at, -across);
    else if (down !== 0) {
      this.#handler.mouseWheelVertEvent(at, clamp(-down / WHEEL_STEP_PX, -1, 1));
    }
  }
}
