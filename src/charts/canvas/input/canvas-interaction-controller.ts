import { wheelSpeedAdjustment } from '@/charts/surface/wheel';
import { clamp } from '@/shared-core/format/numbers';
import { pointIn } from '@/ui/page-scale';
import { beginAxisDrag } from './axis-drag';
import { ChartGestures } from './chart-gestures';
import { Hover } from './hover';
import type { InteractionHost } from './interaction-host';
import { handleKey } from './keyboard';
import { beginPaneResize } from './pane-resize';
import type { PointerParty, PointerPlace } from './pointer-party';

/** Zooms in when the wheel turns away from the user. */
export function wheelZoomFactor(
  event: Pick<WheelEvent, 'deltaY' | 'deltaMode'>,
  sensitivity: number,
): number {
  const turn = -(wheelSpeedAdjustment(event) * event.deltaY) / 100;
  return 1 + clamp(turn, -1, 1) * sensitivity;
}

/** The chart's only receiver of pointers, wheel and keys. Whoever takes a press keeps the pointer until its release. */
export class CanvasInteractionController {
  readonly #host: InteractionHost;
  readonly #gestures: ChartGestures;
  readonly #hover: Hover;
  readonly #listening = new AbortController();
  /** Who has taken which pressed pointer. */
  readonly #parties = new Map<number, PointerParty>();

  constructor(host: InteractionHost) {
    this.#host = host;
    this.#hover = new Hover(host, this.#setCursor);
    this.#gestures = new ChartGestures(host, () => {
      this.#setCursor('grabbing');
      this.#hover.clearHits();
    });
    const { root, interaction } = host;
    root.style.touchAction = interaction.touchAction;
    this.#listen('pointerdown', (event) => this.#press(event));
    this.#listen('pointermove', (event) => this.#move(event));
    this.#listen('pointerup', (event) => this.#end(event, false));
    this.#listen('pointercancel', (event) => this.#end(event, true));
    // After a release it comes too, but then nobody has the pointer any more.
    this.#listen('lostpointercapture', (event) => this.#end(event, true));
    this.#listen('pointerleave', (event) => this.#leave(event));
    this.#listen('wheel', (event) => this.#wheel(event), { passive: false });
    this.#listen('dblclick', (event) => this.#doubleClick(event));
    this.#listen('keydown', (event) => handleKey(event, host, this.#gestures));
  }

  /** Somebody drags something. */
  get isDragging(): boolean {
    return this.#parties.size > 0;
  }

  /** After a frame in which something else may have come under the pointer. */
  refreshHover(): void {
    if (!this.isDragging) this.#hover.refresh();
  }

  /** Whoever has the pointers doesn't want them any more. */
  releasePointers(): void {
    this.#parties.clear();
    this.#setCursor('crosshair');
  }

  destroy(): void {
    this.#listening.abort();
    this.#gestures.destroy();
    this.#parties.clear();
  }

  readonly #setCursor = (cursor: string): void => {
    this.#host.root.style.cursor = cursor;
  };

  #listen<Type extends keyof HTMLElementEventMap>(
    type: Type,
    listener: (event: HTMLElementEventMap[Type]) => void,
    options: AddEventListenerOptions = {},
  ): void {
    this.#host.root.addEventListener(type, listener, { ...options, signal: this.#listening.signal });
  }

  #placeOf(event: MouseEvent): PointerPlace {
    const { x, y } = pointIn(this.#host.root, event);
    const { pointerId = 0, pointerType } = event as Partial<PointerEvent>;
    const kind = pointerType === 'touch' || pointerType === 'pen' ? pointerType : 'mouse';
    return { id: pointerId, kind, x, y, plotX: x - this.#host.plan().plotLeft, time: event.timeStamp };
  }

  #isOnPlot({ plotX, y }: PointerPlace): boolean {
    const { plotWidth, plotHeight } = this.#host.plan();
    return plotX >= 0 && plotX <= plotWidth && y >= 0 && y <= plotHeight;
  }

  #press(event: PointerEvent): void {
    if (event.button !== 0) return;
    const place = this.#placeOf(event);
    this.#host.markInteractionStarted(place.time);
    const party = this.#findParty(place);
    if (party === 'handled') return;
    this.#hover.end();
    this.#parties.set(place.id, party);
    this.#host.root.setPointerCapture(place.id);
    if (party === this.#gestures) this.#gestures.press(place);
    else if (party.cursor) this.#setCursor(party.cursor);
  }

  #findParty(place: PointerPlace): PointerParty | 'handled' {
    const { drawings } = this.#host;
    // A further finger joins the first one.
    if (this.#gestures.isTracking || this.#gestures.isActive) return this.#gestures;
    this.#gestures.stopKinetic();
    if (this.isDragging) return 'handled';
    if (drawings?.hasTool) return drawings.press(place) ?? 'handled';
    const party = beginPaneResize(this.#host, place) ?? this.#pressOverlay(place) ?? drawings?.press(place);
    if (party) return party;
    const scaleId = this.#host.priceAxisAutoButtonAt(place.x, place.y);
    if (scaleId !== undefined) {
      this.#host.setAutoScale(scaleId, true);
      return 'handled';
    }
    return beginAxisDrag(this.#host, place) ?? this.#gestures;
  }

  #pressOverlay(press: PointerPlace): PointerParty | undefined {
    if (!this.#isOnPlot(press)) return undefined;
    const { overlayHost } = this.#host;
    const scope = () => this.#host.overlayCoordinates();
    const point = ({ plotX, y }: PointerPlace) => ({ x: plotX, y });
    const hit = overlayHost.begin(scope(), point(press), press.id);
    if (overlayHost.activePointerId !== press.id) return undefined;
    return {
      cursor: hit?.cursor ?? 'pointer',
      move: (place) => void overlayHost.move(scope(), point(place), place.id),
      end: (place, isCancelled) => void overlayHost.finish(scope(), point(place), place.id, isCancelled),
    };
  }

  #move(event: PointerEvent): void {
    const place = this.#placeOf(event);
    this.#host.markInteractionStarted(place.time);
    const party = this.#parties.get(place.id);
    if (party) party.move(place);
    else if (place.kind === 'mouse' && !this.isDragging) this.#hover.move(place);
  }

  #end(event: PointerEvent, isCancelled: boolean): void {
    const party = this.#parties.get(event.pointerId);
    if (!party) return;
    this.#parties.delete(event.pointerId);
    const place = this.#placeOf(event);
    party.end(place, isCancelled);
    if (this.isDragging) return;
    this.#setCursor('crosshair');
  }

  #leave(event: PointerEvent): void {
    if (this.isDragging || this.#gestures.isTracking || this.#gestures.isKinetic) return;
    this.#host.markInteractionStarted(event.timeStamp);
    this.#hover.end();
    this.#hover.clearHits();
    this.#setCursor('crosshair');
    this.#host.clearCrosshair('leave');
  }

  #wheel(event: WheelEvent): void {
    if (!this.#host.interaction.handleScale.mouseWheel) return;
    this.#host.markInteractionStarted(event.timeStamp);
    event.preventDefault();
    const isBusy = this.isDragging || this.#gestures.isTracking || this.#host.drawings?.isIdle === false;
    const { plotX } = this.#placeOf(event);
    // The time axis counts, too; beside the plot are the price axes.
    if (isBusy || plotX < 0 || plotX > this.#host.plan().plotWidth) return;
    this.#gestures.stopKinetic();
    const { viewport } = this.#gestures;
    viewport.flushNow();
    viewport.zoomAt(plotX, wheelZoomFactor(event, this.#host.wheelZoomSensitivity));
    viewport.flushNow();
  }

  /** On a price axis its scale fits its series again, on the plot all bars come into view. */
  #doubleClick(event: MouseEvent): void {
    const place = this.#placeOf(event);
    const axis = this.#host.geometry.axisScaleAt(place.x, place.y);
    if (axis) this.#host.setAutoScale(axis.scaleId, true);
    else if (this.#isOnPlot(place)) this.#host.fitContent();
  }
}
