import type { PointerKind } from '@/charts/surface/pointer-tracker';
import { clamp } from '@/shared-core/format/numbers';
import type { PriceAxis } from '../contract';
import { type Gesture, GestureRecognizer } from './gesture-recognizer';
import { type InteractionHost, moveCrosshair } from './interaction-host';
import { KineticScroller } from './kinetic-scroller';
import type { PointerParty, PointerPlace } from './pointer-party';
import { ViewportCommands } from './viewport-commands';

/** Moves the view with one pointer or two, and the crosshair with a finger that was held still. */
export class ChartGestures implements PointerParty {
  readonly viewport: ViewportCommands;
  readonly #host: InteractionHost;
  /** The chart begins to move under the pointer. */
  readonly #navigationStarted: () => void;
  readonly #recognizer = new GestureRecognizer();
  readonly #kinetic = new KineticScroller();
  #isTracking = false;

  constructor(host: InteractionHost, navigationStarted: () => void) {
    this.#host = host;
    this.#navigationStarted = navigationStarted;
    this.viewport = new ViewportCommands(host);
    this.#recognizer.configure(host.interaction.trackingMode.longPressMs);
    this.#recognizer.setListener((gesture) => this.#handle(gesture));
  }

  /** A finger moves the crosshair, and the chart stands still. */
  get isTracking(): boolean {
    return this.#isTracking;
  }
  get isKinetic(): boolean {
    return this.#kinetic.active;
  }
  /** Pointers are down. */
  get isActive(): boolean {
    return this.#recognizer.pointers.size > 0;
  }

  press(place: PointerPlace): void {
    if (this.#isTracking) moveCrosshair(this.#host, place);
    this.#recognizer.pointerDown(place.id, place.x, place.y, place.time, place.kind);
  }

  move(place: PointerPlace): void {
    this.#recognizer.pointerMove(place.id, place.x, place.y, place.time, place.kind);
    moveCrosshair(this.#host, place);
  }

  end({ id, x, y, time, kind }: PointerPlace): void {
    this.#recognizer.pointerUp(id, x, y, time, kind);
  }

  stopKinetic(): void {
    this.#kinetic.stop(false);
  }

  leaveTracking(): void {
    this.#isTracking = false;
    this.#recognizer.exitTracking();
  }

  destroy(): void {
    this.stopKinetic();
    this.viewport.clearPending();
    this.#recognizer.setListener(undefined);
    this.#recognizer.reset();
    this.#isTracking = false;
  }

  #allowsHorizontalPan(kind: PointerKind): boolean {
    const { mouseDrag, horzTouchDrag } = this.#host.interaction.handleScroll;
    return kind === 'mouse' ? mouseDrag : horzTouchDrag;
  }

  /** Only a scale that somebody has set by hand moves; an automatic one fits its series. */
  #pannedScaleAt(y: number, kind: PointerKind): PriceAxis | undefined {
    const { mouseDrag, vertTouchDrag } = this.#host.interaction.handleScroll;
    if (!(kind === 'mouse' ? mouseDrag : vertTouchDrag)) return undefined;
    const layout = this.#host.geometry.paneLayouts().find(({ top, height }) => y >= top && y <= top + height);
    const id = layout?.pane.priceScales[0]?.id;
    const scale = id === undefined ? undefined : this.#host.requireScale(id);
    return scale?.allowsVerticalPan ? scale : undefined;
  }

  #handle(gesture: Gesture): void {
    switch (gesture.kind) {
      case 'pan-start':
        this.#navigationStarted();
        break;
      case 'pan-move':
        this.#pan(gesture.deltaX, gesture.deltaY, gesture.y);
        break;
      case 'pan-end':
        this.viewport.flushNow();
        this.#letGo(gesture.velocityX, gesture.pointerType);
        break;
      case 'pinch-start':
        this.stopKinetic();
        // Two fingers have taken over; the crosshair has none any more.
        this.#isTracking = false;
        this.#navigationStarted();
        break;
      case 'pinch-move':
        this.#pinch(gesture.centroidX, gesture.scaleFactor, gesture.panDeltaX);
        break;
      case 'pinch-end':
        this.viewport.flushNow();
        break;
      case 'cancel':
        this.stopKinetic();
        this.viewport.clearPending();
        break;
      case 'long-press':
        this.#beginTracking(gesture);
        break;
      case 'tracking-release':
        if (this.#host.interaction.trackingMode.exit === 'onTouchEnd') this.leaveTracking();
        break;
      case 'tap':
        if (this.#isTracking) this.leaveTracking();
        if (this.#host.pointer()) this.#host.clearCrosshair('clear');
        break;
    }
  }

  #pan(deltaX: number, deltaY: number, y: number): void {
    const kind = this.#recognizer.pointers.primary()?.pointerType ?? 'touch';
    const scale = deltaY === 0 ? undefined : this.#pannedScaleAt(y, kind);
    this.viewport.panBy(this.#allowsHorizontalPan(kind) ? deltaX : 0, scale ? deltaY : 0, scale);
  }

  #pinch(centroidX: number, scaleFactor: number, panDeltaX: number): void {
    if (!this.#host.interaction.handleScale.pinch) return;
    const { plotLeft, plotWidth } = this.#host.plan();
    this.viewport.zoomAt(clamp(centroidX - plotLeft, 0, plotWidth), scaleFactor);
    if (this.#allowsHorizontalPan('touch')) this.viewport.panBy(panDeltaX);
  }

  #letGo(velocityX: number, kind: PointerKind): void {
    const { mouse, touch, friction } = this.#host.interaction.kineticScroll;
    const isKept = (kind === 'mouse' ? mouse : touch) && this.#allowsHorizontalPan(kind);
    if (!isKept || velocityX === 0) return;
    this.#recognizer.markKinetic();
    this.#kinetic.start(
      velocityX,
      friction,
      (deltaX) => {
        this.viewport.panBy(deltaX);
        this.viewport.flushNow();
      },
      () => {
        if (this.#recognizer.currentMode === 'kinetic') this.#recognizer.reset();
      },
    );
  }

  #beginTracking({ x, y }: { x: number; y: number }): void {
    if (!this.#host.interaction.trackingMode.enabled) {
      this.#recognizer.exitTracking();
      return;
    }
    this.#isTracking = true;
    moveCrosshair(this.#host, { plotX: x - this.#host.plan().plotLeft, y });
  }
}
