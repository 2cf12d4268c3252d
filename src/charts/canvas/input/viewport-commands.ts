import { frameClock } from '@/charts/surface/shared-frame-clock';
import type { PriceAxis, TimeAxis } from '../contract';
import { InvalidationMask } from '../invalidation-mask';

interface ViewportHost {
  readonly timeScale: TimeAxis;
  invalidate(mask: number): void;
  emitVisibleRangeChange(reason: 'pan' | 'zoom'): void;
  emitCrosshairChange(reason: 'viewport'): void;
}

/** Pointers move more often than the screen shows: what they ask of the view is done once a frame. */
export class ViewportCommands {
  readonly #host: ViewportHost;
  #deltaX = 0;
  #deltaY = 0;
  #priceScale: PriceAxis | undefined;
  #zooms: { coordinate: number; scaleFactor: number }[] = [];
  #reason: 'pan' | 'zoom' = 'pan';
  #frame: number | undefined;

  constructor(host: ViewportHost) {
    this.#host = host;
  }

  /** To the right brings earlier bars into view, down higher prices. */
  panBy(deltaX: number, deltaY = 0, priceScale?: PriceAxis): void {
    if (deltaX === 0 && deltaY === 0) return;
    this.#deltaX += deltaX;
    this.#deltaY += deltaY;
    this.#priceScale = priceScale ?? this.#priceScale;
    this.#schedule('pan');
  }

  /** Each zoom holds a place of its own still, so they are not made one. */
  zoomAt(coordinate: number, scaleFactor: number): void {
    if (scaleFactor === 1 || !Number.isFinite(scaleFactor)) return;
    this.#zooms.push({ coordinate, scaleFactor });
    this.#schedule('zoom');
  }

  flushNow(): void {
    if (this.#frame !== undefined) frameClock.cancel(this.#frame);
    this.#flush();
    // No move of the pointer follows that would tell of the bar that it stands on now.
    this.#host.emitCrosshairChange('viewport');
  }

  clearPending(): void {
    if (this.#frame !== undefined) frameClock.cancel(this.#frame);
    this.#takePending();
  }

  #schedule(reason: 'pan' | 'zoom'): void {
    this.#reason = reason;
    this.#frame ??= frameClock.request(this.#flush);
  }

  #takePending() {
    const pending = {
      deltaX: this.#deltaX,
      deltaY: this.#deltaY,
      priceScale: this.#priceScale,
      zooms: this.#zooms,
    };
    this.#frame = undefined;
    this.#deltaX = 0;
    this.#deltaY = 0;
    this.#priceScale = undefined;
    this.#zooms = [];
    return pending;
  }

  readonly #flush = (): void => {
    const { deltaX, deltaY, priceScale, zooms } = this.#takePending();
    const { timeScale } = this.#host;
    for (const { coordinate, scaleFactor } of zooms) timeScale.zoomAt(coordinate, scaleFactor);
    if (deltaX !== 0) timeScale.panByPixels(deltaX);
    const isPricePan = deltaY !== 0 && priceScale?.allowsVerticalPan === true;
    if (isPricePan) priceScale.panByPixels(deltaY);
    if (zooms.length === 0 && deltaX === 0 && !isPricePan) return;
    const { Series, AutoScale, Interaction } = InvalidationMask;
    this.#host.invalidate(Series | AutoScale | Interaction);
    this.#host.emitVisibleRangeChange(this.#reason);
  };
}
