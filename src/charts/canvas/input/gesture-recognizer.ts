import { type PointerKind, PointerTracker } from '@/charts/surface/pointer-tracker';

/** From here on a press is a drag. */
const DRAG_THRESHOLD = 4;
/** Fingers closer together don't pinch. */
const PINCH_MINIMUM_SPAN = 10;
/** The speed of a release is that of so many last milliseconds of movement. */
const VELOCITY_WINDOW_MS = 100;

export type Gesture =
  | { kind: 'tap' | 'long-press' | 'pan-start' | 'tracking-release'; x: number; y: number }
  | { kind: 'pan-move'; deltaX: number; deltaY: number; x: number; y: number }
  /** Pixels per millisecond. */
  | { kind: 'pan-end'; velocityX: number; pointerType: PointerKind }
  | { kind: 'pinch-start'; centroidX: number; span: number }
  | { kind: 'pinch-move'; centroidX: number; span: number; scaleFactor: number; panDeltaX: number }
  | { kind: 'pinch-end' | 'cancel' };

/** In 'tracking' a finger that rests on the chart moves the crosshair, not the chart. */
type Mode = 'idle' | 'pending' | 'pan' | 'pinch' | 'tracking' | 'kinetic';
type Place = { x: number; y: number };
type Press = Place & { id: number };

/** Makes taps, drags, pinches and long presses of pointers that go down, move and go up. */
export class GestureRecognizer {
  readonly pointers = new PointerTracker();
  #mode: Mode = 'idle';
  #longPressMs = 400;
  #longPressTimer: ReturnType<typeof setTimeout> | undefined;
  #listener: ((gesture: Gesture) => void) | undefined;
  /** The press that may become anything yet. */
  #pending: Press | undefined;
  /** The pointer that drags, where it was last. */
  #pan: Press | undefined;
  #pinch = { span: 0, centroidX: 0 };
  #samples: { x: number; t: number }[] = [];
  /** The finger whose long press began the tracking is still down. */
  #isTrackingContact = false;
  #trackingTap: Press | undefined;

  get currentMode(): Mode {
    return this.#mode;
  }

  configure(longPressMs: number): void {
    this.#longPressMs = longPressMs;
  }

  setListener(listener: ((gesture: Gesture) => void) | undefined): void {
    this.#listener = listener;
  }

  pointerDown(id: number, x: number, y: number, t: number, pointerType: PointerKind): void {
    const isFresh = this.#mode === 'idle' || this.#mode === 'kinetic';
    if (isFresh) this.pointers.clear();
    this.pointers.upsert(id, x, y, t, pointerType);
    if (this.#mode === 'kinetic') this.#emit({ kind: 'cancel' });

    if (this.pointers.size >= 2) {
      if (this.#mode !== 'pinch') this.#beginPinch();
      return;
    }
    if (this.#mode === 'tracking') {
      this.#trackingTap = { id, x, y };
      return;
    }
    if (!isFresh) return;
    this.#mode = 'pending';
    this.#pending = { id, x, y };
    this.#samples = [{ x, t }];
    if (pointerType === 'mouse') return;
    this.#longPressTimer = setTimeout(() => {
      if (this.#mode !== 'pending' || this.#pending?.id !== id) return;
      this.enterTracking(x, y);
      this.#emit({ kind: 'long-press', x, y });
    }, this.#longPressMs);
  }

  pointerMove(id: number, x: number, y: number, t: number, pointerType: PointerKind): void {
    if (!this.pointers.get(id) && this.#mode !== 'tracking') return;
    this.pointers.upsert(id, x, y, t, pointerType);
    if (this.#mode === 'pinch') {
      this.#movePinch();
    } else if (this.#mode === 'pending' && this.#pending?.id === id) {
      const start = this.#pending;
      if (!isDragged(start, { x, y })) return;
      this.#beginPan({ id, x, y });
      this.#movePan(start, { x, y }, t);
    } else if (this.#mode === 'pan' && this.#pan?.id === id) {
      const from = this.#pan;
      this.#pan = { id, x, y };
      this.#movePan(from, { x, y }, t);
    }
  }

  pointerUp(id: number, x: number, y: number, t: number, pointerType: PointerKind): void {
    this.pointers.remove(id);
    const left = this.pointers.primary();
    switch (this.#mode) {
      case 'tracking':
        this.#endTrackingTouch(id, { x, y });
        return;
      case 'pinch':
        if (this.pointers.size >= 2) return;
        this.#emit({ kind: 'pinch-end' });
        if (!left) break;
        this.#samples = [{ x: left.x, t: Math.max(left.t, t) }];
        this.#beginPan(left);
        return;
      case 'pending':
        if (this.#pending?.id !== id) break;
        this.reset();
        this.#emit({ kind: 'tap', x, y });
        return;
      case 'pan': {
        if (this.#pan?.id !== id) break;
        const velocityX = this.#releaseVelocity();
        this.reset();
        this.#emit({ kind: 'pan-end', velocityX, pointerType });
        return;
      }
    }
    if (!left) this.reset();
  }

  reset(): void {
    this.#stopTimer();
    this.pointers.clear();
    this.#samples = [];
    this.#mode = 'idle';
    this.#pending = undefined;
    this.#pan = undefined;
    this.#isTrackingContact = false;
    this.#trackingTap = undefined;
  }

  forceIdle(): void {
    const wasIdle = this.#mode === 'idle';
    this.reset();
    if (!wasIdle) this.#emit({ kind: 'cancel' });
  }

  enterTracking(x: number, y: number): void {
    this.#stopTimer();
    this.#mode = 'tracking';
    this.#pending = { id: this.#pending?.id ?? -1, x, y };
    this.#isTrackingContact = true;
    this.#trackingTap = undefined;
  }

  /** A second finger may have made a pinch of it already: that goes on. */
  exitTracking(): void {
    this.#isTrackingContact = false;
    this.#trackingTap = undefined;
    if (this.#mode === 'tracking') this.reset();
  }

  markKinetic(): void {
    this.#mode = 'kinetic';
  }

  #emit(gesture: Gesture): void {
    this.#listener?.(gesture);
  }

  #stopTimer(): void {
    clearTimeout(this.#longPressTimer);
  }

  #beginPan(press: Press): void {
    const { id, x, y } = press;
    this.#stopTimer();
    this.#mode = 'pan';
    this.#pending = undefined;
    this.#pan = { id, x, y };
    this.#emit({ kind: 'pan-start', x, y });
  }

  #movePan(from: Place, { x, y }: Place, t: number): void {
    this.#samples.push({ x, t });
    while (t - this.#samples[0]!.t > VELOCITY_WINDOW_MS) this.#samples.shift();
    this.#emit({ kind: 'pan-move', deltaX: x - from.x, deltaY: y - from.y, x, y });
  }

  #releaseVelocity(): number {
    const [first] = this.#samples;
    const last = this.#samples.at(-1);
    return first && last && last.t > first.t ? (last.x - first.x) / (last.t - first.t) : 0;
  }

  #beginPinch(): void {
    this.#stopTimer();
    const span = this.pointers.span();
    if (span < PINCH_MINIMUM_SPAN) return;
    if (this.#mode === 'tracking') this.#emit({ kind: 'cancel' });
    this.#mode = 'pinch';
    this.#pending = undefined;
    this.#pan = undefined;
    this.#isTrackingContact = false;
    this.#trackingTap = undefined;
    const centroidX = this.pointers.centroid()?.x ?? 0;
    this.#pinch = { span, centroidX };
    this.#emit({ kind: 'pinch-start', centroidX, span });
  }

  #movePinch(): void {
    const span = this.pointers.span();
    const centroidX = this.pointers.centroid()?.x;
    if (span < PINCH_MINIMUM_SPAN || centroidX === undefined) return;
    const before = this.#pinch;
    this.#pinch = { span, centroidX };
    this.#emit({
      kind: 'pinch-move',
      centroidX,
      span,
      scaleFactor: span / before.span,
      panDeltaX: centroidX - before.centroidX,
    });
  }

  /** The lifting of the finger that began it, or a tap later, tells the chart to end the tracking. */
  #endTrackingTouch(id: number, { x, y }: Place): void {
    if (this.#isTrackingContact) {
      this.#isTrackingContact = false;
      this.#emit({ kind: 'tracking-release', x, y });
      return;
    }
    const tap = this.#trackingTap;
    if (this.pointers.size > 0 || tap?.id !== id) return;
    this.#trackingTap = undefined;
    if (!isDragged(tap, { x, y })) this.#emit({ kind: 'tap', x, y });
  }
}

const isDragged = (from: Place, to: Place) => Math.hypot(to.x - from.x, to.y - from.y) >= DRAG_THRESHOLD;
