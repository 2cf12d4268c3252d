import type { ColorSource } from '../contract';
import { resolveSeriesColor, withCssAlpha } from './colors';

const PERIOD_MS = 1500;
/** The share of the period in which the ring grows out of the point. */
const FIRST_STAGE = 0.25;

export type LastPriceAnimationMode = 'on-data-update' | 'disabled';
type LastPricePulse = { radius: number; fillColor: string; strokeColor: string };

const between = (share: number, from: number, to: number) => from + (to - from) * share;

function sampleLastPricePulse(sinceStart: number, color: string): LastPricePulse {
  const progress = Math.min(1, Math.max(0, sinceStart) / PERIOD_MS);
  const pulse = (radius: number, fill: number, stroke: number) => ({
    radius,
    fillColor: withCssAlpha(color, fill),
    strokeColor: withCssAlpha(color, stroke),
  });
  if (progress <= FIRST_STAGE) {
    const share = progress / FIRST_STAGE;
    return pulse(between(share, 4, 10), between(share, 0.25, 0), between(share, 0.4, 0.8));
  }
  const share = (progress - FIRST_STAGE) / (1 - FIRST_STAGE);
  return pulse(between(share, 10, 14), 0, between(share, 0.8, 0));
}

/** The ring that spreads from a last value when a new one has come. It doesn't begin anew before it is over. */
export class LastPriceAnimationController {
  readonly #calm = globalThis.matchMedia?.('(prefers-reduced-motion: reduce)');
  #mode: LastPriceAnimationMode;
  #startTime = performance.now();
  #endTime = this.#startTime - 1;

  constructor(mode: LastPriceAnimationMode) {
    this.#mode = mode;
  }

  setMode(mode: LastPriceAnimationMode): void {
    this.#mode = mode;
    if (mode === 'disabled') this.onDataCleared();
  }
  onDataCleared(): void {
    this.#endTime = this.#startTime - 1;
  }
  onRealtimeUpdate(now = performance.now()): void {
    if (this.#mode !== 'on-data-update' || this.#endTime > now || this.#calm?.matches) return;
    this.#startTime = now;
    this.#endTime = now + PERIOD_MS;
  }
  isActive(now = performance.now()): boolean {
    return this.#endTime >= this.#startTime && now <= this.#endTime;
  }
  sample(color: ColorSource, now = performance.now()): LastPricePulse | undefined {
    if (!this.isActive(now)) return undefined;
    return sampleLastPricePulse(now - this.#startTime, resolveSeriesColor(color));
  }
}
