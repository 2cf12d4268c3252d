import { isTradableOptionQuotePrice } from '@/shared-core/quotes/quote-data';

const FLASH_DURATION_MS = 500;

/** Lets a price light up when it changes. Only prices that are drawn are compared. */
export class PriceFlashes {
  readonly #prices = new Map<string, number>();
  readonly #started = new Map<string, number>();

  /** Takes the price that a cell shows now, and tells how brightly it is lit: from 1 down to 0. */
  take(cell: string, price: number, now: number, isCalm: boolean): number {
    if (isTradableOptionQuotePrice(price)) {
      const before = this.#prices.get(cell);
      if (before !== price) {
        this.#prices.set(cell, price);
        if (before !== undefined && !isCalm) this.#started.set(cell, now);
      }
    }
    const start = this.#started.get(cell);
    return start === undefined ? 0 : Math.max(0, 1 - (now - start) / FLASH_DURATION_MS);
  }

  /** Whether another picture is needed; also for cells that have left the screen meanwhile. */
  isRunning(now: number): boolean {
    for (const [cell, start] of this.#started) {
      if (now - start >= FLASH_DURATION_MS) this.#started.delete(cell);
    }
    return this.#started.size > 0;
  }
}
